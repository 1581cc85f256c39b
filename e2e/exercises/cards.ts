import type { Entries } from './Entry'

export const cards: Entries = {
  0: { load: async () => (await import('#/exercises/cards/Introduction')).Introduction },
  wordList: {
    load: async () => (await import('#/exercises/cards/Introduction')).Introduction,
    props: { swipeInAutomatically: true, onXClose: () => location.reload(), navigation: undefined, user: undefined },
  },
  17: { load: async () => (await import('#/exercises/cards/IntroductionMonolingual')).IntroductionMonolingual },
  empty: {
    load: async () => (await import('#/exercises/cards/IntroductionCard')).IntroductionCard,
    props: { hasMedia: false },
  },
  solved: { load: async () => (await import('./Solved')).Solved },
  solvedMonolingual: { load: async () => (await import('./Solved')).Solved, props: { monolingual: true } },
}
