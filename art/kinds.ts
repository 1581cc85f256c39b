import type { Animation } from './lib/lottie.ts'
import type { Picture } from './lib/picture.ts'

export interface Kind {
  pictures?: readonly Picture[]
  animations?: readonly Animation[]
  /** What isn't a picture: paths below assets/ with their content. */
  files?(): Promise<Record<string, string | Uint8Array>>
}

/** One table each, and one contact sheet. */
export const KINDS: Record<string, () => Promise<Kind>> = {
  awards: () => import('./tables/awards.ts'),
  flags: () => import('./tables/flags.ts'),
  glyphs: () => import('./tables/glyphs.ts'),
  hints: () => import('./tables/hints.ts'),
  jerseys: () => import('./tables/jerseys.ts'),
  loading: () => import('./tables/loading.ts'),
  logos: () => import('./tables/logos.ts'),
  rewards: () => import('./tables/rewards.ts'),
  rufo: () => import('./tables/rufo.ts'),
  samples: () => import('./tables/samples.ts'),
  scenes: () => import('./tables/scenes.ts'),
  sounds: () => import('./tables/sounds.ts'),
  stickers: () => import('./tables/stickers.ts'),
  timed: () => import('./tables/timed.ts'),
  waiting: () => import('./tables/waiting.ts'),
}
