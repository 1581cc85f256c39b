import { AppConfig } from '#/core/AppConfig'

const RESOLUTIONS = ['360p', '480p', '720p', '1080p']
const heightOf = (resolution: string) => Number.parseInt(resolution, 10)

export const VideoHelper = {
  /**
   * What a player can offer of a film's files, and what it begins with: the best up to the wanted one, or else the lowest
   * ('' when there is nothing). The files' keys are their resolutions, with a prefix: "hls_" for streams, none for plain
   * files.
   */
  setCorrectVideoURLs(paths: Readonly<Record<string, string>>, usersResolution: string, prefix: 'hls_' | '') {
    const offered = RESOLUTIONS.filter((resolution) => paths[prefix + resolution])
    const wanted = heightOf(usersResolution || AppConfig.DEFAULT_VIDEO_RESOLUTION)
    return {
      videoResolution: offered.findLast((resolution) => heightOf(resolution) <= wanted) ?? offered[0] ?? '',
      videoURIs: Object.fromEntries(offered.map((resolution) => [resolution, paths[prefix + resolution]])),
    }
  },

  /** Chooses among a film's streams, or among its plain files when there are none. */
  chooseFilm(paths: Readonly<Record<string, string>>, usersResolution: string) {
    const streams = VideoHelper.setCorrectVideoURLs(paths, usersResolution, 'hls_')
    return streams.videoResolution ? streams : VideoHelper.setCorrectVideoURLs(paths, usersResolution, '')
  },
}
