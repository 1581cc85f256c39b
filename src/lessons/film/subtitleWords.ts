import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { isConnected } from '#/platform/connectivity'
import { readText } from '#/platform/files'

export interface SubtitleWord {
  word: string
  /** When its line begins, in seconds. */
  start: number
}

const TIMES = /(?:(\d+):)?(\d+):(\d+)[,.](\d+)\s*-->/

/** The words of a SubRip file, one after the other. */
export function wordsOf(file: string): SubtitleWord[] {
  return file
    .replace(/^\uFEFF/, '')
    .split(/\r?\n\s*\r?\n/)
    .flatMap((cue) => {
      const lines = cue.trim().split(/\r?\n/)
      const timing = lines.findIndex((line) => TIMES.test(line))
      if (timing < 0) return []
      const [hours = 0, minutes, seconds, thousandths] = (lines[timing].match(TIMES) ?? [])
        .slice(1)
        .map((part) => +(part ?? 0))
      const start = hours * 3600 + minutes * 60 + seconds + thousandths / 1000
      const text = lines.slice(timing + 1).join(' ')
      return text.split(' ').map((word) => ({ word, start }))
    })
}

const FILE = '/SRTs/mySRT.srt'
let running: Promise<unknown> = Promise.resolve()

/** One at a time, since they share a file. */
export function loadSubtitles(path: string): Promise<SubtitleWord[]> {
  const load = running.then(async () => {
    // The download would try for minutes, and those that follow wait for it.
    if (!(await isConnected())) throw new Error('Subtitles need a connection')
    await new FirebaseStorageService().downloadFile(path, FILE)
    return wordsOf(await readText(FILE))
  })
  running = load.catch(() => {})
  return load
}

/** How many words can be translated together. */
export const WORD_LIMIT = 20

/** From the first to the last marked word; none is marked without it. */
export type MarkedRange = readonly [first: number, last: number] | undefined

/** What is marked after a tap; "out of range" when that would be too many words. */
export function markedAfter(marked: MarkedRange, tapped: number): MarkedRange | 'out of range' {
  if (!marked) return [tapped, tapped]
  const [first, last] = marked
  if (tapped === first) return first === last ? undefined : [last, last]
  if (tapped === last) return [first, first]
  if (tapped > first && tapped < last) return tapped - first > last - tapped ? [first, tapped] : [tapped, last]
  const wider = [Math.min(first, tapped), Math.max(last, tapped)] as const
  return wider[1] - wider[0] < WORD_LIMIT ? wider : 'out of range'
}
