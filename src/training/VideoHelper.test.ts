import { VideoHelper } from './VideoHelper'

const streams = { hls_360p: 's360', hls_480p: 's480', hls_720p: 's720' }

test.each([
  [streams, '', 'hls_', '480p', ['360p', '480p', '720p']],
  [streams, '1080p', 'hls_', '720p', ['360p', '480p', '720p']],
  [{ '480p': 'p480', '720p': 'p720' }, '', 'hls_', '', []],
  [{ '480p': 'p480', '720p': 'p720' }, '720p', '', '720p', ['480p', '720p']],
  [{ '480p': 'p480', '720p': 'p720' }, '360p', '', '480p', ['480p', '720p']],
  [{ ...streams, '480p': 'p480', poster: 'x' }, '', '', '480p', ['480p']],
] as const)(
  'setCorrectVideoURLs for %j, wanting "%s" with the prefix "%s", chooses "%s"',
  (paths, wanted, prefix, resolution, offered) => {
    const choice = VideoHelper.setCorrectVideoURLs(paths, wanted, prefix)
    expect([choice.videoResolution, Object.keys(choice.videoURIs)]).toEqual([resolution, [...offered]])
  },
)

test('a film plays its streams, or its files when it has none', () => {
  const files = { '480p': 'p480' }
  const played = [{ ...streams, ...files }, files].map((paths) => VideoHelper.chooseFilm(paths, '').videoURIs['480p'])
  expect(played).toEqual(['s480', 'p480'])
})
