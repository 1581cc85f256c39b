import { readdirSync, readFileSync } from 'node:fs'
import path from 'node:path'
import type { Course } from './courses.mts'
import type { Texts } from './lib/groups.mts'
import { contentFolder } from './lib/output.mts'

export const RESOLUTIONS = ['360p', '480p', '720p']

/** `npm run film` makes them anew; needs `ffmpeg`. By the language that is spoken. */
export const FILMS: Record<Course['code'], { folder: string; voice: string }> = {
  en: { folder: 'Films/family', voice: 'en-gb' },
  de: { folder: 'Films/familie', voice: 'de' },
}

/** What a course's data says of its film: the files by resolution, as streams ("hls_") and whole, and the subtitles. */
export function describeFilm(code: Course['code']) {
  const { folder } = FILMS[code]
  const codes = readdirSync(path.join(contentFolder, 'files', folder))
    .filter((name) => name.endsWith('.srt'))
    .map((name) => name.slice(0, -'.srt'.length))
  const subtitles: Texts = Object.fromEntries(codes.map((each) => [each, `${folder}/${each}.srt`]))
  return {
    path: Object.fromEntries(
      RESOLUTIONS.flatMap((resolution) => [
        [`hls_${resolution}`, `${folder}/hls-${resolution}.m3u8`],
        [resolution, `${folder}/film-${resolution}.mp4`],
      ]),
    ),
    subtitlesPath: { ...subtitles, default: subtitles[code] } as Texts,
  }
}

/** A film's length in whole seconds, as the player shows it. */
export function filmSeconds(code: Course['code']) {
  const stream = path.join(contentFolder, 'files', FILMS[code].folder, `hls-${RESOLUTIONS[0]}.m3u8`)
  const parts = readFileSync(stream, 'utf8').matchAll(/#EXTINF:([\d.]+)/g)
  return Math.floor(Array.from(parts, ([, length]) => Number(length)).reduce((sum, length) => sum + length))
}
