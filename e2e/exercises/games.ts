import type { Entries } from './Entry'

export const games: Entries = {
  6: { load: async () => (await import('#/exercises/cards/DragAndDropMatch')).DragAndDropMatch },
  20: { load: async () => (await import('#/exercises/cards/DragAndDropMatchMonolingual')).DragAndDropMatchMonolingual },
}
