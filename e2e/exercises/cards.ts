import type { Entries } from './Entry'

export const cards: Entries = {
  0: { load: async () => (await import('#/exercises/cards/Introduction')).Introduction },
  17: { load: async () => (await import('#/exercises/cards/IntroductionMonolingual')).IntroductionMonolingual },
  solved: { load: async () => (await import('./Solved')).Solved },
  solvedMonolingual: { load: async () => (await import('./Solved')).Solved, props: { monolingual: true } },
}
