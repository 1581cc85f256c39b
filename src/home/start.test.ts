import { AppState, Linking } from 'react-native'
import { logOut } from '#/accounts/logOut'
import * as database from '#/backend/database'
import { AppConfig } from '#/core/AppConfig'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import { OPEN_COMMUNITY } from '#/core/sponsorIds'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { popUp } from '#/core/waitingPopups'
import { NotificationService } from '#/notifications/NotificationService'
import { ReminderService } from '#/notifications/ReminderService'
import { alert } from '#/platform/alerts'
import { cancel, getScheduled, hasPermission, schedule } from '#/platform/notifications'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService, service } from '#/storage/testing/testService'
import { setCurrentLocale, t } from '#/texts/texts'
import type { PopupInfoBottomProps } from '#/ui/popups/PopupInfoBottom'
import { checkForAppReview } from './appReview'
import { checkSponsor } from './checkSponsor'
import { followLink } from './followLink'
import { planAnew } from './planReminders'
import { showPopupOptin } from './startPrompts'

jest.mock('#/accounts/logOut')
jest.mock('#/core/waitingPopups', () => ({ popUp: jest.fn(), withdraw: () => {}, allAnswered: async () => {} }))
jest.mock('#/platform/alerts')
jest.mock('#/platform/files')
jest.mock('#/platform/notifications')
const entries = new AsyncStorageService()
const navigate = jest.fn()
const navigation = { navigate } as never
/** What has popped up since the last look. */
const popups = () =>
  jest
    .mocked(popUp)
    .mock.calls.splice(0)
    .map(([{ parameters }]) => parameters as PopupInfoBottomProps)
const reminder = { fireInDays: 3, title: { en: 'Come back' }, content: { en: 'Your team waits' } }

const clock = jest.spyOn(database, 'serverTimeOffset')

beforeEach(async () => {
  clock.mockResolvedValue(0)
  for (const { id } of await getScheduled()) await cancel(id)
  await service.createNewUser(makeUser(0, 'anna', { Name: 'Anna', Character: '3' }))
})

async function check(
  sponsors: object,
  change: (store: ReturnType<typeof makeStore>['store']) => void = () => {},
  { id = 7, renew = async () => true } = {},
) {
  const { store } = makeStore({ commons: { renew: jest.fn(renew) } })
  await store.commonsLoaderTask
  store.user = makeUser(1, '', { Character: '3' })
  store.wantedUser = store.user
  change(store)
  await service.setPersonalSponsor(1, id)
  await entries.setSponsors(sponsors as never)
  await checkSponsor({ store, entries, navigation })
  const shown = popups()
  return { store, popups: shown.map(({ header }) => header), press: () => shown[0].primaryButtonAfterClose?.('') }
}

test('checkSponsor announces that a sponsor has left, but not if no sponsors were downloaded', async () => {
  expect(await check({})).toMatchObject({ popups: [] })
  const running = await check({ 7: { SponsorID: 7, Name: 'Team', ExpirationDate: 0 } })
  expect(running.popups).toEqual([])
  expect(running.store.sponsor.getSponsorID()).toBe(7)

  const other = { 8: { SponsorID: 8, Active: true, ExpirationDate: Date.now() + 60_000 } }
  const ended = await check({ 7: { SponsorID: 7, ExpirationDate: 1000, Reminder: [reminder] }, ...other })
  expect(ended.popups).toEqual(['Your sponsor has left'])
  expect(ended.store.sponsor.getSponsorID()).not.toBe(7)
  expect(await getScheduled()).toHaveLength(1)
  expect((await check(other)).popups).toEqual(['Your sponsor has left'])

  // Some systems plan nothing for whom they don't allow it.
  jest.spyOn(ReminderService.prototype, 'scheduleSponsorReminders').mockRejectedValueOnce(new Error('Not allowed'))
  const gone = { 7: { SponsorID: 7, ExpirationDate: 1000 } }
  expect((await check({ ...gone, ...other })).popups).toEqual(['Your sponsor has left'])

  // Without another one, users go on without a sponsor.
  const none = { 0: { SponsorID: 0, Active: true, ExpirationDate: Date.now() + 60_000 } }
  for (const id of [0, 7]) {
    const { popups, store } = await check({ ...gone, ...none }, undefined, { id })
    expect([popups, store.sponsor.getSponsorID()]).toEqual([[], 0])
  }
})

/** `comeBack` brings the app to the foreground. */
function watchFront() {
  const front = { comeBack: (_: 'active') => {} }
  jest.spyOn(AppState, 'addEventListener').mockImplementationOnce((_, listener) => {
    front.comeBack = listener
    return { remove() {} }
  })
  return front
}
const settle = () => new Promise((resolve) => setTimeout(resolve, 20))

test('allowing notifications in the system’s settings plans the reminders, in the language of the app', async () => {
  const front = watchFront()
  const { store } = makeStore()
  store.user = makeUser(1)
  jest.mocked(hasPermission).mockResolvedValue(false)
  const end = planAnew({ store, entries, navigation })
  // An iPhone plans nothing that isn't allowed.
  jest.mocked(schedule).mockRejectedValueOnce(new Error('Notifications are not allowed'))
  await new ReminderService().saveAndSetReminders(1, new Date(), Array(7).fill(true), store.logger)
  const titles = async () => new Set((await getScheduled()).map(({ title }) => title))
  expect(await titles()).toEqual(new Set())
  jest.mocked(hasPermission).mockResolvedValue(true)
  front.comeBack('active')
  await settle()
  expect(await titles()).toEqual(new Set([t('NOTIFICATION__REMINDER_TITLE', {}, 'en')]))
  await setCurrentLocale('de')
  await settle()
  expect(await titles()).toEqual(new Set([t('NOTIFICATION__REMINDER_TITLE', {}, 'de')]))
  await setCurrentLocale('en')
  end()
})

test('checkSponsor announces that a sponsor has left only after asking the cloud, and by the cloud’s time', async () => {
  const isSilent = async () => false
  const hasNews = async () => {
    await entries.setSponsors({ 7: { SponsorID: 7 } } as never)
    return true
  }
  for (const known of [{ 7: { SponsorID: 7, ExpirationDate: 1000 } }, { 8: { SponsorID: 8 } }]) {
    const offline = await check(known, undefined, { renew: isSilent })
    expect([offline.popups, offline.store.user.getCharacter()]).toEqual([[], '3'])
    const online = await check(known, undefined, { renew: hasNews })
    expect([online.popups, online.store.sponsor.getSponsorID()]).toEqual([[], 7])
  }
  // A phone's clock may be a day ahead.
  clock.mockResolvedValue(-86_400_000)
  expect((await check({ 7: { SponsorID: 7, ExpirationDate: Date.now() - 1000 } })).popups).toEqual([])
})

describe('in the edition for professions', () => {
  const { FELDOR, QUORVO } = AppConfig.FORKS
  beforeEach(() => void jest.replaceProperty(AppConfig, 'FORK', FELDOR))
  afterEach(() => void jest.replaceProperty(AppConfig, 'FORK', QUORVO))

  test('a user who logs in to a closed community again can go on in the open one', async () => {
    const ended = { 7: { SponsorID: 7, ExpirationDate: 1000 } }
    const withOpen = { ...ended, [OPEN_COMMUNITY]: { SponsorID: OPEN_COMMUNITY } }
    await check(withOpen)
    const { popups, press } = await check(withOpen)
    expect(popups).toEqual(['Your community has closed'])
    await press()
    expect(logOut).toHaveBeenCalledTimes(1)
    expect((await check(ended)).popups).toEqual(['Your community has closed'])
    expect((await check(withOpen)).popups).toEqual([])
    expect(navigate).toHaveBeenLastCalledWith('ChooseCompany')
    const prolonged = { ...withOpen, 7: { SponsorID: 7, ExpirationDate: 2000 } }
    expect((await check(prolonged)).popups).toEqual(['Your community has closed'])
  })

  test.each([
    ['100001-w-2', /^100007-w-[01]$/],
    ['100007-w-5', /^100007-w-5$/],
    ['114-w-3', /^114-w-3$/],
  ])('a start in company 100007 turns the jersey %s into %s', async (before, after) => {
    await entries.setSponsorTrikots({ 100007: { m: [], w: ['a.png', 'b.png'] } })
    await service.changeUser(1, (user) => user.setCharacter(before))
    const dress = ({ user }: { user: UserModel }) => {
      user.setGender('w')
      user.setCharacter(before)
    }
    const { store } = await check({ 100007: { SponsorID: 100_007 } }, dress, { id: 100_007 })
    expect(store.user.getCharacter()).toMatch(after)
  })
})

test('returning to the open app after an hour postpones the sponsor’s reminder', async () => {
  const front = watchFront()
  const planManaged = jest.spyOn(NotificationService.prototype, 'scheduleNotifications').mockResolvedValue()
  const { store } = await check({ 7: { SponsorID: 7, Reminder: [reminder] } })
  planAnew({ store, entries, navigation })
  const planned = async () => (await getScheduled())[0].at
  const [now, first] = [Date.now(), await planned()]
  const clock = jest.spyOn(Date, 'now')
  for (const [minutes, later] of [
    [50, 0],
    [70, 70],
    [120, 70],
  ]) {
    clock.mockReturnValue(now + minutes * 60_000)
    front.comeBack('active')
    await settle()
    expect(Math.round(((await planned()) - first) / 60_000)).toBe(later)
  }
  clock.mockRestore()
  expect(planManaged).toHaveBeenCalledTimes(1)
})

test.each([
  ['3', /^7-w-[012]$/],
  ['7-m-1', /^7-m-1$/],
  ['team-blue.png', /^team-blue.png$/],
  ['blue.png', /^blue.png$/],
])('a start turns the jersey %s into %s', async (before, after) => {
  await service.changeUser(1, (user) => user.setCharacter(before))
  const { store } = await check({ 7: { SponsorID: 7 } }, (store) => {
    store.user.setGender('w')
    store.user.setCharacter(before)
  })
  expect((await service.getUser(1)).getCharacter()).toMatch(after)
  expect(store.user.getCharacter()).toMatch(after)
})

test('a jersey that is stored late doesn’t bring back the former user or their sponsor', async () => {
  const next = makeUser(2)
  const dress = LocalDatabaseService.prototype.changeUser
  const { store } = await check({ 7: { SponsorID: 7 } }, (store) => {
    jest.spyOn(LocalDatabaseService.prototype, 'changeUser').mockImplementationOnce(async function (
      this: LocalDatabaseService,
      ...wanted
    ) {
      store.user = next
      store.wantedUser = next
      return dress.apply(this, wanted)
    })
  })
  expect(store.wantedUser).toBe(next)
  expect(store.sponsor.getSponsorID()).not.toBe(7)
})

test('agreeing to mails doesn’t sign the former user in again', async () => {
  const { store } = makeStore()
  store.user = makeUser(1, 'anna', { Provider: 'Mail' })
  store.wantedUser = store.user
  await showPopupOptin({ store, entries, navigation })
  const next = makeUser(2)
  const answer = popups()[0].primaryButtonAfterClose?.('')
  store.user = next
  store.wantedUser = next
  await answer
  expect((await service.getUser(1)).getAcceptedOptInInfo()).toBe(true)
  expect(store.wantedUser).toBe(next)
  store.user = makeUser(1, 'anna', { Provider: 'Mail' })
  await showPopupOptin({ store, entries, navigation })
  expect(popups()).toEqual([])
})

test('a rating leads to the app store, or to its page on the web, and is asked for once', async () => {
  const { store } = makeStore()
  await store.setUser(makeUser(1, 'anna'))
  jest.spyOn(LocalDatabaseService.prototype, 'getStatistics').mockResolvedValue({ getScore: () => 101 } as never)
  const openURL = jest.spyOn(Linking, 'openURL').mockRejectedValueOnce(new Error('no store')).mockResolvedValue(true)
  const start = { store, entries, navigation }
  await checkForAppReview(start)
  await popups()[0].primaryButtonAfterClose?.('')
  expect(openURL.mock.calls.map(([url]) => url)).toEqual([
    expect.stringMatching(new RegExp(`^market:.*id=${AppConfig.ANDROID_PACKAGE_NAME}$`)),
    expect.stringMatching(new RegExp(`^https:.*id=${AppConfig.ANDROID_PACKAGE_NAME}$`)),
  ])
  await checkForAppReview(start)
  expect(popups()).toEqual([])
})

test('a link to a match that can no longer be joined shows an error', async () => {
  const { store } = makeStore()
  store.user = makeUser(1, 'anna')
  store.wantedUser = store.user
  const isTaken = ErrorModel.createFromErrorJson(ErrorConstants.FIREBASE.GAME_ALREADY_JOINED)
  const joinMatchAfterInvite = jest.fn(async () => Promise.reject(isTaken))
  Object.assign(store, { matchService: { joinMatchAfterInvite } })
  Object.assign(store.branchParameters, { matchId: 'match', eventPairKey: 'pair' })
  const { dispatch } = store.stateContainer
  const userLanguage = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Basic' })
  dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse: { userLanguage } as never })
  jest.useFakeTimers()
  followLink({ store, entries, navigation })
  await jest.advanceTimersByTimeAsync(1000)
  jest.useRealTimers()
  expect(joinMatchAfterInvite).toHaveBeenCalledWith('match', 'pair', store.user, userLanguage)
  expect(alert).toHaveBeenCalledWith('Error', 'You can no longer join this DuzuDuver.', expect.anything())
})
