import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { EventModel } from '#/core/records/EventModel'
import { SponsorModel } from '#/core/records/SponsorModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { UserModel } from '#/core/records/UserModel'
import { StoreContext } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { testStore } from '#/ui/testing/testStore'
import { TickerEventButtons } from './TickerEventButtons'

const mockNavigate = jest.fn()
jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useNavigation: () => ({ navigate: mockNavigate, isFocused: () => true, addListener: () => () => {} }),
  useRoute: () => ({ name: 'Ticker' }),
}))
jest.mock('#/platform/alerts')
const mockInvite = jest.fn()
let mockHasConnection = true
jest.mock('#/match/inviteToMatch', () => ({ inviteToMatch: (...values: unknown[]) => mockInvite(...values) }))
jest.mock('#/match/matchConditions', () => ({
  requireEnoughWords: async () => true,
  courseForInvite: async () => ({}),
  requireConnection: async () => mockHasConnection,
}))
const mockJoin = jest.fn()
const mockResend = jest.fn()
const mockWasConfirmed = jest.fn(async () => false)
jest.mock('#/backend/sendOnlineOnly')
jest.mock('#/backend/database')
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    joinChallengeLeague = mockJoin
  },
}))
jest.mock('#/backend/SendinBlueService', () => ({
  SendinBlueService: class {
    resendOptInMail = mockResend
    wasOptInDoubleConfirmed = mockWasConfirmed
  },
}))

const { TRIGGER_IDS } = EventModel
const course = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Beginner' })
const sponsor = SponsorModel.createDummySponsor()
jest.spyOn(sponsor, 'getChallenge').mockReturnValue({ Key: 'month', Name: '', Rules: 'rules' })
const matchService = {
  createBotMatch: jest.fn(async () => ({ matchId: 'm', eventPairKey: 'p' })),
  acceptMatchInvite: jest.fn(),
}
const store = testStore({
  user: UserModel.createFromObject({ ID: 1, FirebaseId: 'anna' }),
  ...{ sponsor, matchService, navigateToMatch: jest.fn(), setInMatchCenter: jest.fn() },
  logger: { logWarning: jest.fn(), logAddTickerEvent: jest.fn() },
  stateContainer: {
    getState: () => ({ userCourses: { activeUserCourse: { userLanguage: course } } }),
    dispatch: jest.fn(),
  },
})

async function show(id: number, value: object = {}) {
  const event = EventModel.createFromObject({ EventId: 19, OutsideTriggerValues: [{ id, value }], PairKey: '' })
  render(
    <StoreContext value={store}>
      <TickerEventButtons event={event} insideCount={0} />
    </StoreContext>,
  )
  await act(async () => {})
}
const press = async (name: string | RegExp) => {
  fireEvent.press(screen.getByText(name))
  await act(async () => new Promise((resolve) => setTimeout(resolve, 20)))
}
beforeEach(() => jest.clearAllMocks())

test('the rematch button invites the same person or bot, and shows only with `showRematchTrigger`', async () => {
  const opponent = { userID: 'ben', userName: 'Ben', userCharacter: '1-m-2', showRematchTrigger: true }
  await show(TRIGGER_IDS.REMATCH, { ...opponent, showRematchTrigger: false })
  expect(screen.toJSON()).toBeNull()
  await show(TRIGGER_IDS.REMATCH, { ...opponent, userID: '0', userScore: 0 })
  expect(screen.toJSON()).toBeNull()

  await show(TRIGGER_IDS.REMATCH, opponent)
  await press(/match/i)
  expect(mockInvite).toHaveBeenCalledWith(store, 'ben', 'Ben')

  await show(TRIGGER_IDS.REMATCH, { ...opponent, userID: '0', userScore: 40, userSkills: '' })
  await press(/match/i)
  const bot = expect.objectContaining({ name: 'Ben', score: 40, fitness: 0, gainedPoints: 0, totalPoints: 1 })
  expect(matchService.createBotMatch).toHaveBeenCalledWith(store.user, course, bot, 'English', 'Beginner')
  expect(store.navigateToMatch).toHaveBeenCalledWith('m', 'p')
})

test('a match invitation in the feed stays open without a connection, and if the match can’t be joined', async () => {
  mockHasConnection = false
  await show(TRIGGER_IDS.ACCEPT_MATCH_INVITATION, { matchInvite: { match: {} } })
  await press('Accept now')
  expect(matchService.acceptMatchInvite).not.toHaveBeenCalled()
  expect(store.stateContainer.dispatch).not.toHaveBeenCalled()
  mockHasConnection = true

  matchService.acceptMatchInvite.mockRejectedValueOnce(new Error('Somebody else has joined'))
  await press('Accept now')
  expect(alert).toHaveBeenCalledTimes(1)
  expect(store.stateContainer.dispatch).not.toHaveBeenCalled()
})

test('joining the challenge league from the feed can be tried again after a failure', async () => {
  const leagues = () => new LocalDatabaseService(store.logger).getChallengeLeagues(1)
  const accept = async () => {
    await press(/^Join/)
    await act(async () => {
      jest.mocked(alert).mock.lastCall?.[2]?.[1].onPress?.()
      await new Promise((resolve) => setTimeout(resolve, 50))
    })
  }
  await show(TRIGGER_IDS.JOIN_USER_CHALLENGE_LEAGUE)
  mockJoin.mockRejectedValueOnce(new Error('refused'))
  await accept()
  expect(await leagues()).toEqual([])
  expect(jest.mocked(alert)).toHaveBeenCalledTimes(2)

  await accept()
  expect(await leagues()).toMatchObject([{ ChallengeKey: 'month' }])
  expect(screen.toJSON()).toBeNull()
})

test('a popup says that the confirmation mail was sent only if it was', async () => {
  await show(TRIGGER_IDS.OPTIN_MAIL)
  mockResend.mockResolvedValueOnce('failed')
  await press(/again$/)
  expect(mockNavigate).not.toHaveBeenCalled()
  expect(alert).toHaveBeenCalledTimes(1)

  mockResend.mockResolvedValueOnce('sent')
  await press(/again$/)
  expect(mockNavigate).toHaveBeenCalledWith('NavigateablePopupCenter', expect.anything())
  await press(/again$/)
  expect(mockResend).toHaveBeenCalledTimes(2)
})

test('the reminder to confirm the mail address is deleted once the address is confirmed', async () => {
  const forget = jest.spyOn(LocalDatabaseService.prototype, 'deleteDoubleOptInEvent').mockResolvedValue()
  await show(TRIGGER_IDS.OPTIN_MAIL, { campaignMail: 'anna@work.test' })
  expect(forget).not.toHaveBeenCalled()
  mockResend.mockResolvedValueOnce('confirmed')
  await press(/again$/)
  expect(mockResend).toHaveBeenCalledWith('anna@work.test')
  expect(forget).toHaveBeenCalledTimes(1)

  mockWasConfirmed.mockResolvedValueOnce(true)
  await show(TRIGGER_IDS.OPTIN_MAIL)
  expect(forget).toHaveBeenCalledTimes(2)
  forget.mockRestore()
})

test('a training whose course is gone offers another course', async () => {
  await show(TRIGGER_IDS.TRAINING, { language: 'English', title: 'Beginner' })
  await press('Training')
  jest.mocked(alert).mock.lastCall?.[2]?.[1].onPress?.()
  expect(mockNavigate.mock.calls).toEqual([['AddCourse']])
})
