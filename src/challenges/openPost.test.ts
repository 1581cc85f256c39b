import type { ChallengePostRecord } from '#/core/records/challenges'
import { openPost, type PostContext } from './openPost'

const film = { buttonType: 'video', videoPaths: {}, subtitlesPath: {} } as ChallengePostRecord

test('a button that can’t open its film says so; one without a film does nothing', async () => {
  const context = { store: { logger: { logEvent: jest.fn() } } } as unknown as PostContext
  await expect(openPost(film, true, context)).rejects.toThrow('no active course')
  expect(openPost({ ...film, subtitlesPath: undefined }, true, context)).toBeUndefined()
})
