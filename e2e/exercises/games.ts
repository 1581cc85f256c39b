import type { Entries } from './Entry'

export const games: Entries = {
  6: { load: async () => (await import('#/exercises/cards/DragAndDropMatch')).DragAndDropMatch },
  20: { load: async () => (await import('#/exercises/cards/DragAndDropMatchMonolingual')).DragAndDropMatchMonolingual },
  11: {
    load: async () => (await import('#/exercises/cards/DragAndDropWordParts')).DragAndDropWordParts,
    props: { mode: 'origin' },
  },
  12: {
    load: async () => (await import('#/exercises/cards/DragAndDropWordParts')).DragAndDropWordParts,
    props: { mode: 'translated' },
  },
  24: { load: async () => (await import('#/exercises/cards/MonoLingualImageAudioMemory')).MonoLingualImageAudioMemory },
  25: { load: async () => (await import('#/exercises/cards/MonoLingualImageTextMemory')).MonoLingualImageTextMemory },
}
