import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { pushKey } from '#/backend/pushKey'
import { runExclusive } from '#/basics/runExclusive'
import { isConnected } from '#/platform/connectivity'
import { move, readText } from '#/platform/files'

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

/** Downloads subtitles and returns their words. All share one file, but none waits for another one's download. */
export async function loadSubtitles(path: string): Promise<SubtitleWord[]> {
  // The download would try for minutes.
  if (!(await isConnected())) throw new Error('Subtitles need a connection')
  const arriving = `cache:/${pushKey()}.srt`
  await new FirebaseStorageService().downloadFile(path, arriving)
  return runExclusive(FILE, async () => {
    await move(arriving, FILE)
    return wordsOf(await readText(FILE))
  })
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
