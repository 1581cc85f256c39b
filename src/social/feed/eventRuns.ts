import { t } from '#/texts/texts'
import { UNTOLD } from './eventKinds'

interface Run {
  text: string
  isBold: boolean
}

const blank = { text: ' ', isBold: false }

/**
 * Takes the markers out of an event's text: "@bold@" stands before and after words in bold, "@insideTrigger@" where the
 * text names a button.
 */
export function readEventText(text: string): { runs: Run[]; buttons: number } {
  if (text === UNTOLD) return { runs: [{ text: t('DEFAULT'), isBold: false }], buttons: 0 }
  const segments = text.split('@insideTrigger@')
  const runs = segments
    .map((segment) => segment.trim())
    .filter(Boolean)
    .flatMap((segment, index) => [
      ...(index > 0 ? [blank] : []),
      ...segment.split('@bold@').map((part, place) => ({ text: part, isBold: place % 2 === 1 })),
    ])
  return { runs: runs.filter((run) => run.text), buttons: segments.length - 1 }
}
