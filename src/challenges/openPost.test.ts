import type { ChallengePostRecord } from '#/core/records/challenges'
import { openPost, type PostContext } from './openPost'

const film = { buttonType: 'video', videoPaths: {}, subtitlesPath: {} } as ChallengePostRecord

test('openPost rejects without an active course, and does nothing if the post has no film', async () => {
  const context = { store: { logger: { logEvent: jest.fn() } } } as unknown as PostContext
  await expect(openPost(film, true, context)).rejects.toThrow('no active course')
  expect(openPost({ ...film, subtitlesPath: undefined }, true, context)).toBeUndefined()
})
