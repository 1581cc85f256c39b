import { quickenTime } from '#/backend/testing/quickTime'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { type Navigation, navigationRef } from '#/core/navigationRef'
import { SponsorModel } from '#/core/records/SponsorModel'
import { UserModel } from '#/core/records/UserModel'
import { alert } from '#/platform/alerts'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { askToBeFriends } from './askToBeFriends'

jest.mock('#/backend/sendOnlineOnly')
jest.mock('#/backend/database')
jest.mock('#/platform/alerts')
const mockSend = jest.fn(async () => {})
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    getEventPairKey = () => 'pair'
    getNotificationTokens = async () => ({})
    addForeignEvent = mockSend
    pushEvent = async () => {}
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

test('askToBeFriends marks the friend as invited unless sending fails, and always shows the result', async () => {
  const navigate = jest.fn()
  const store = {
    user: UserModel.createFromObject({ ID: 1, FirebaseId: 'anna', Name: 'Anna' }),
    sponsor: SponsorModel.createDummySponsor(),
    logger: { logWarning: jest.fn(), logEvent: jest.fn() },
  } as unknown as ApplicationStore
  const navigation = { navigate } as unknown as Navigation
  const isInvitedBy = (id: string) => new AsyncStorageService().getInvitedUser('ben', id)
  /** The last message, and what the screen has read from the device: when the request is on its way, and at its end. */
  const ask = async (goOn = () => {}) => {
    route = result
    const read: Promise<boolean>[] = []
    await new Promise<void>((resolve) => {
      const readInvitation = () => void (read.push(isInvitedBy('anna')) === 2 && resolve())
      askToBeFriends(store, navigation, { id: 'ben', name: 'Ben' }, readInvitation)
      navigate.mock.lastCall[1].primaryButtonAfterClose()
      goOn()
    })
    return [navigate.mock.lastCall[1].header, ...(await Promise.all(read))]
  }
  mockSend.mockRejectedValueOnce(new Error('refused'))
  expect(await ask()).toEqual([t('ALERT__ERROR_TITLE'), true, false])
  expect(await ask()).toEqual([t('GLOBAL__SUCCESS'), true, true])
  // The one before is still there.
  mockSend.mockRejectedValueOnce(new Error('refused'))
  expect(await ask()).toEqual([t('ALERT__ERROR_TITLE'), true, true])
  expect(alert).not.toHaveBeenCalled()
  // Somebody else who learns on this device can ask, too.
  expect(await isInvitedBy('carl')).toBe(false)

  const intoNextMatch = () => {
    route = { ...result, params: { matchID: 'two', eventPairKey: '' } }
  }
  expect(await ask(intoNextMatch)).toEqual([t('ALERT_MATCH__ADD_FRIEND_TITLE'), true, true])
  expect(jest.mocked(alert).mock.lastCall?.[0]).toBe(t('GLOBAL__SUCCESS'))
})
