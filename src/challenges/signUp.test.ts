import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { ChallengeData, RegistrationEntry } from '#/core/records/challenges'
import { logger, makeUser, rowsOf } from '#/storage/testing/testService'
import { firstAnswers, SIGNED_UP, signUp } from './signUp'

jest.mock('#/backend/FirebaseDatabaseService')
jest.mock('#/backend/sendOnlineOnly')

const cloud = {
  loadUserChallenges: jest.fn(async (): Promise<object | null> => null),
  signUpToChallenge: jest.fn(async () => {}),
}
jest.mocked(FirebaseDatabaseService).mockImplementation(() => cloud as never)

const form: RegistrationEntry[] = [
  { type: 'select', parameter: 'size', required: true, itemList: [{ name: {}, value: 's' }] },
  { type: 'text', parameter: 'motto', required: true },
]
const data = { startTime: 1, endTime: 2, userCount: 12 } as ChallengeData
const press = (store: object = {}, motto = 'One word a day') =>
  signUp({ user: makeUser(1, { FirebaseId: 'anna', Name: 'Anna' }), logger, isConnected: true, ...store } as never, {
    ...{ challengeId: 'cup', data, form, country: 'wales' },
    answers: { ...firstAnswers(form), motto },
  })

test.each<[string, Partial<ApplicationStore>, string, object | null, string]>([
  ['without a required answer', {}, '', null, 'CHALLENGE_SIGN_UP_POPUP_TITLE_REQUIRED_FIELD_NOT_FILLED'],
  ['without a connection', { isConnected: false }, 'x', null, 'ALERT__ERROR_TITLE'],
  ['without an account', { user: makeUser(1) }, 'x', null, 'ERROR_PLAYER_PROFILE__YOU_ARE_NOT_REGISTERED_TITLE'],
  ['a second time', {}, 'x', { cup: {} }, 'CHALLENGE_SIGN_UP_POPUP_TITLE_ALREADY_ADDED'],
])('signing up for a challenge is refused %s', async (_, store, motto, signedUp, title) => {
  cloud.loadUserChallenges.mockResolvedValue(signedUp)
  expect((await press(store, motto))[0]).toBe(title)
  expect(cloud.signUpToChallenge).not.toHaveBeenCalled()
})

test('signing up for a challenge can be tried again after the cloud has failed', async () => {
  cloud.loadUserChallenges.mockResolvedValue(null)
  cloud.signUpToChallenge.mockRejectedValueOnce(new Error('The cloud is busy'))
  await expect(press()).rejects.toThrow('busy')
  expect(await press()).toBe(SIGNED_UP)
  expect(await rowsOf('DBUser1', 'Challenges')).toEqual([{ ChallengeId: 'cup', Score: 0, Rank: 13 }])
  const entry = { startTime: 1, endTime: 2, country: 'wales', score: 0 }
  expect(cloud.signUpToChallenge).toHaveBeenLastCalledWith('cup', entry, 'anna', { name: 'Anna', points: 0 })
})
