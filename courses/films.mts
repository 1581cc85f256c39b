import { readdirSync } from 'node:fs'
import path from 'node:path'
import { contentFolder } from './lib/output.mts'

export const FILM_FOLDER = 'Films/family'
export const RESOLUTIONS = ['360p', '480p', '720p']

/** `npm run film` makes it anew; needs `ffmpeg`. */
export const FILM = {
  group: 'people',
  words: ['man', 'boy', 'girl', 'friend', 'mother', 'father', 'grandmother', 'grandfather', 'family'],
  seconds: 30,
}

/** What a course's data says of the film: its files by resolution, as streams ("hls_") and whole, and its subtitles. */
export function describeFilm() {
  const codes = readdirSync(path.join(contentFolder, 'files', FILM_FOLDER))
    .filter((name) => name.endsWith('.srt'))
    .map((name) => name.slice(0, -'.srt'.length))
  const subtitles = Object.fromEntries(codes.map((code) => [code, `${FILM_FOLDER}/${code}.srt`]))
  return {
    path: Object.fromEntries(
      RESOLUTIONS.flatMap((resolution) => [
        [`hls_${resolution}`, `${FILM_FOLDER}/hls-${resolution}.m3u8`],
        [resolution, `${FILM_FOLDER}/film-${resolution}.mp4`],
      ]),
    ),
    subtitlesPath: { ...subtitles, default: subtitles.en },
  }
}
