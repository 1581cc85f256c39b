import { quickenTime } from '#/backend/testing/quickTime'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { type Navigation, navigationRef } from '#/core/navigationRef'
import { SponsorModel } from '#/core/records/SponsorModel'
import { UserModel } from '#/core/records/UserModel'
import { alert } from '#/platform/alerts'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { askToBeFriends } from './askToBeFriends'

jest.mock('#/backend/asking')
jest.mock('#/backend/database')
jest.mock('#/platform/alerts')
const mockSend = jest.fn(async () => {})
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    getEventPairKey = () => 'pair'
    getNotificationTokens = async () => ({})
    addForeignEvent = mockSend
  },
}))
const result = { key: 'match', name: 'MatchV2' as const, params: { matchID: 'one', eventPairKey: '' } }
let route = result
beforeAll(() => {
  // Popups take their time to leave.
  quickenTime(50)
  jest.spyOn(navigationRef, 'isReady').mockReturnValue(true)
  jest.spyOn(navigationRef, 'getCurrentRoute').mockImplementation(() => route)
})

test('a friend request counts as sent unless it fails, and the learner hears of both, wherever they are by then', async () => {
  const navigate = jest.fn()
  const store = {
    user: UserModel.createFromObject({ ID: 1, FirebaseId: 'anna', Name: 'Anna' }),
    sponsor: SponsorModel.createDummySponsor(),
    logger: { logWarning: jest.fn(), logEvent: jest.fn() },
  } as unknown as ApplicationStore
  const navigation = { navigate } as unknown as Navigation
  const isInvitedBy = (id: string) => new AsyncStorageService().getInvitedUser('ben', id)
  const ask = async (goOn = () => {}) => {
    route = result
    const isDone = new Promise<void>((resolve) =>
      askToBeFriends(store, navigation, { id: 'ben', name: 'Ben' }, resolve),
    )
    navigate.mock.lastCall[1].primaryButtonAfterClose()
    goOn()
    await isDone
    return [navigate.mock.lastCall[1].header, await isInvitedBy('anna')]
  }
  mockSend.mockRejectedValueOnce(new Error('refused'))
  expect(await ask()).toEqual([t('ALERT__ERROR_TITLE'), false])
  expect(await ask()).toEqual([t('GLOBAL__SUCCESS'), true])
  // The one before is still there.
  mockSend.mockRejectedValueOnce(new Error('refused'))
  expect(await ask()).toEqual([t('ALERT__ERROR_TITLE'), true])
  expect(alert).not.toHaveBeenCalled()
  // Somebody else who learns on this device can ask, too.
  expect(await isInvitedBy('carl')).toBe(false)

  const intoNextMatch = () => {
    route = { ...result, params: { matchID: 'two', eventPairKey: '' } }
  }
  expect(await ask(intoNextMatch)).toEqual([t('ALERT_MATCH__ADD_FRIEND_TITLE'), true])
  expect(jest.mocked(alert).mock.lastCall?.[0]).toBe(t('GLOBAL__SUCCESS'))
})
