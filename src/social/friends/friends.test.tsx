import { NavigationContext } from '@react-navigation/native'
import { act, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react-native'
import type { ComponentProps } from 'react'
import { Provider } from 'react-redux'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { EventModel } from '#/core/records/EventModel'
import { SponsorModel } from '#/core/records/SponsorModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { UserModel } from '#/core/records/UserModel'
import { stateContainer } from '#/core/state/stateContainer'
import { StoreContext } from '#/core/useStore'
import { acceptFriendRequest } from '#/people/friendship'
import { alert } from '#/platform/alerts'
import { share } from '#/platform/links'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { Ticker } from '../feed/Ticker'
import { FriendRequestAcceptedPopup } from './FriendRequestAcceptedPopup'
import { FriendRequestReceivedPopup } from './FriendRequestReceivedPopup'
import { FriendRequestService } from './FriendRequestService'
import { FriendsList } from './FriendsList'
import { UserDetails } from './UserDetails'
import { useCommonEvents } from './useProfile'

const mockListen = jest.fn()
const mockAddFriend = jest.fn()
const mockCommonEvents = jest.fn((..._: unknown[]) => () => {})
let mockFriends = {}
let mockDeleted = ''
const mockPublicInfo = jest.fn()
jest.mock('#/backend/sendOnlineOnly')
jest.mock('#/backend/database')
jest.mock('#/backend/FirebaseDatabaseService', () => ({
  FirebaseDatabaseService: class {
    addFriendsHandler = mockListen
    addFriendCommonEventsHandler = mockCommonEvents
    addFriend = mockAddFriend
    isFriend = async (_: string, id: string) => id in mockFriends
    getUserLocale = async (id: string) => (id === mockDeleted ? null : 'en')
    getNotificationTokens = async () => ({})
    pushEvent = async () => {}
    getPublicInfo = mockPublicInfo
    getEventPairKey = () => 'pair'
  },
}))
const mockInvite = jest.fn(async (..._: unknown[]) => true)
jest.mock('#/match/inviteToMatch', () => ({
  ...jest.requireActual('#/match/inviteToMatch'),
  inviteToMatch: (...values: unknown[]) => mockInvite(...values),
}))
jest.mock('#/platform/alerts')
jest.mock('#/platform/links', () => ({
  share: jest.fn(),
  createInvitationLink: async (parameters: Record<string, string>) => JSON.stringify(parameters),
}))
jest.mock('#/ui/useBackKey', () => ({ useBackKey: () => {} }))
jest.mock('#/ui/layout/Header', () => ({ Header: () => null }))
jest.mock('#/ui/people/ProfilePicture', () => ({ ProfilePicture: () => null }))
jest.mock('#/ui/people/ProfilePictureHelper', () => ({ ProfilePictureHelper: { getFriendAvatarPath: async () => '' } }))

/** Tells its readers of each assignment, as the app's own does. */
function makeStore(others: Partial<ApplicationStore> = {}) {
  const readers = new Set<() => void>()
  const user = UserModel.createFromObject({ ID: 1, FirebaseId: 'anna', Name: 'Anna' })
  const store = {
    user,
    wantedUser: user,
    ...{
      sponsor: SponsorModel.createDummySponsor(),
      colorPrimary: '#000',
      isConnected: true,
      friends: {},
      streaks: {},
    },
    logger: { logWarning: jest.fn(), logEvent: jest.fn(), logAddTickerEvent: jest.fn() },
    stateContainer: { dispatch: jest.fn(), getState: () => ({ userCourses: { userCourses: [] } }) },
    subscribe(reader: () => void) {
      readers.add(reader)
      return () => readers.delete(reader)
    },
    ...others,
  }
  return new Proxy(store, {
    set(target, name, value) {
      Reflect.set(target, name, value)
      for (const reader of readers) reader()
      return true
    },
  }) as unknown as ApplicationStore
}

const navigation = {
  navigate: jest.fn(),
  dispatch: jest.fn(),
  addListener: () => () => {},
  isFocused: () => true,
  getState: () => ({ key: 'stack', type: 'stack', index: 0, routes: [] }),
} as unknown as ComponentProps<typeof FriendsList>['navigation']
const people = (...names: string[]) => Object.fromEntries(names.map((name) => [`id of ${name}`, { name }]))

beforeEach(() => jest.clearAllMocks())
afterEach(() => jest.useRealTimers())

test('the list of friends shows the known ones at once, and follows every change', async () => {
  const stop = jest.fn()
  mockListen.mockReturnValue(stop)
  const store = makeStore({ friends: people('ben', 'Zoe') })
  const course = new UserLanguageModel()
  const route = { key: 'friends', name: 'MatchCenterFriendsList', params: { userLanguage: course } }
  const list = render(
    <StoreContext value={store}>
      <NavigationContext value={navigation}>
        <FriendsList navigation={navigation} route={route} />
      </NavigationContext>
    </StoreContext>,
  )
  const names = /^(ben|Zoe|Cleo|David)$/
  const shown = () => screen.getAllByText(names, { includeHiddenElements: true }).map(({ props }) => props.children)
  expect(shown()).toEqual(['Zoe', 'ben'])

  const [, tell] = mockListen.mock.lastCall
  await act(async () => tell({ val: () => people('ben', 'Zoe', 'David', 'Cleo') }))
  expect(shown()).toEqual(['Cleo', 'David', 'Zoe', 'ben'])
  // Counted by the screen itself.
  expect(screen.getByText(/You have unlocked 1 of 4 sticker sets/)).toBeTruthy()
  // The match centre has let the user choose a course.
  fireEvent.press(screen.getByLabelText(/: Cleo$/, { includeHiddenElements: true }))
  expect(mockInvite).toHaveBeenCalledWith(store, 'id of Cleo', 'Cleo', course)
  list.unmount()
  expect(stop).toHaveBeenCalledTimes(1)
})

test('a list of friends that stays open announces each new set of stickers', async () => {
  jest.useFakeTimers()
  mockListen.mockReturnValue(() => {})
  const store = makeStore({ friends: people(...'abcdef') })
  const route = { key: 'friends', name: 'MatchFriendsList', params: undefined }
  render(
    <StoreContext value={store}>
      <NavigationContext value={navigation}>
        <FriendsList navigation={navigation} route={route} />
      </NavigationContext>
    </StoreContext>,
  )
  const wait = () => act(() => jest.advanceTimersByTimeAsync(1500))
  await wait()
  fireEvent.press(screen.getByText('DuzuDuver'))
  expect(screen.queryByText('DuzuDuver')).toBeNull()
  act(() => {
    store.friends = people(...'abcdefghi')
  })
  await wait()
  expect(screen.getByText('DuzuDuver')).toBeTruthy()
})

test.each([
  ['with a connection', true, /^Loading/],
  ['without one', false, /connect/i],
])('the list of friends isn’t called empty before it has loaded, %s', async (_, isConnected, text) => {
  mockListen.mockReturnValue(() => {})
  const route = { key: 'friends', name: 'FriendsList', params: undefined }
  render(
    <StoreContext value={makeStore({ isConnected })}>
      <NavigationContext value={navigation}>
        <FriendsList navigation={navigation} route={route} />
      </NavigationContext>
    </StoreContext>,
  )
  expect(screen.getByText(text)).toBeTruthy()
  expect(screen.queryByText(/You don't have any friends/)).toBeNull()
  await act(async () => mockListen.mock.lastCall[1]({ val: () => null }))
  expect(screen.queryByText(text)).toBeNull()
})

test('a profile opens after five seconds without an answer, and updates when it is opened for another player', async () => {
  jest.useFakeTimers()
  mockPublicInfo.mockReturnValue(new Promise(() => {}))
  const store = makeStore()
  const profileOf = (name: string, score: number, isFriend: boolean) => (
    <StoreContext value={store}>
      <NavigationContext value={navigation}>
        <UserDetails
          navigation={navigation}
          route={{
            key: 'profile',
            name: 'OpponentsProfile',
            params: { isFriend, user: { firebaseId: name, name, score } },
          }}
        />
      </NavigationContext>
    </StoreContext>
  )
  render(profileOf('Ben', 123, false))
  await act(async () => jest.advanceTimersByTimeAsync(4900))
  expect(screen.queryByText('123')).toBeNull()
  await act(async () => jest.advanceTimersByTimeAsync(200))
  expect(screen.getByText('Ben')).toBeTruthy()
  expect(screen.getByText('123')).toBeTruthy()

  mockPublicInfo.mockResolvedValue({ name: 'Cleo', score: 456 })
  screen.rerender(profileOf('Cleo', 0, true))
  await act(async () => jest.advanceTimersByTimeAsync(10))
  expect(screen.getByText('456')).toBeTruthy()
  expect(screen.queryByText('Ben')).toBeNull()
  expect(screen.getByText('DuzuDuver results')).toBeTruthy()
  // Friendships begin and end while a profile is open.
  const [, tell] = mockListen.mock.lastCall
  await act(async () => tell({ val: () => null }))
  expect(screen.queryByText('DuzuDuver results')).toBeNull()
  await act(async () => tell({ val: () => ({ Cleo: { name: 'Cleo' } }) }))
  expect(screen.getByText('DuzuDuver results')).toBeTruthy()
})

test('a friend’s profile loads the latest results, and more at their end', async () => {
  const store = makeStore()
  const { result } = await renderHook(() => useCommonEvents('ben'), {
    wrapper: ({ children }) => <StoreContext value={store}>{children}</StoreContext>,
  })
  /** As the cloud does: of 120 matches, as many of the latest as it was asked for. */
  const answer = () =>
    act(async () => {
      const [, , tell, count] = mockCommonEvents.mock.lastCall as [string, string, (snapshot: object) => void, number]
      const times = Array.from({ length: 120 }, (_, time) => [`match ${time}`, { event: { Timestamp: time } }])
      tell({ val: () => Object.fromEntries(times.slice(-count)) })
    })
  const shown = () => result.current.events?.map(({ event }) => event.getTimestamp())
  await answer()
  expect(shown()).toEqual(Array.from({ length: 50 }, (_, index) => 119 - index))
  for (const length of [100, 120, 120]) {
    // A list may ask again while it waits.
    for (const _time of [1, 2]) await act(async () => void result.current.loadMore())
    expect(shown()).not.toEqual([])
    await answer()
    expect(shown()).toHaveLength(length)
  }
  expect(result.current.hasMore).toBe(false)
})

test('a friend request stays open if accepting it fails, and closes once it is accepted', async () => {
  mockAddFriend.mockRejectedValueOnce(new Error('refused'))
  const whenClosed = jest.fn()
  const popupData = EventModel.createFromObject({
    ...{ EventId: EventModel.EVENT_IDS.FRIEND_REQUEST_RECEIVED, EventOptions: [{ mode: '1' }], PairKey: 'from ben' },
    OutsideTriggerValues: [{ id: 15, value: { friendId: 'ben', friendData: { name: 'Ben' } } }],
  })
  const store = makeStore()
  const route = { key: 'popup', name: 'FriendRequestReceivedPopup', params: { popupData, whenClosed } }
  render(
    <StoreContext value={store}>
      <FriendRequestReceivedPopup navigation={navigation} route={route} />
    </StoreContext>,
  )
  fireEvent.press(await screen.findByText('Yes, accept'))
  await waitFor(() => expect(alert).toHaveBeenCalledTimes(1), { timeout: 4000 })
  const [own, news] = [{ name: 'Anna' }, { EventId: EventModel.EVENT_IDS.FRIEND_REQUEST_SENT, PairKey: 'from ben' }]
  const expected = [{ name: 'Ben' }, own, news].map((part) => expect.objectContaining(part))
  expect(mockAddFriend).toHaveBeenCalledWith('anna', 'ben', ...expected)
  expect(whenClosed).not.toHaveBeenCalled()
  fireEvent.press(screen.getByText('Yes, accept'))
  await waitFor(() => expect(whenClosed).toHaveBeenCalledTimes(1), { timeout: 4000 })
  expect(mockAddFriend).toHaveBeenCalledTimes(2)

  // An existing friend gets no event.
  mockFriends = { ben: {} }
  await acceptFriendRequest(store, popupData)
  // A user who has deleted the account meanwhile can't become a friend, and the request goes.
  mockFriends = {}
  mockDeleted = 'ben'
  const database = new LocalDatabaseService(store.logger)
  await database.addEvent(store.user, popupData)
  await acceptFriendRequest(store, popupData)
  expect(mockAddFriend).toHaveBeenCalledTimes(2)
  expect(await database.getEventByPairKey(store.user, 'from ben')).toBeFalsy()
  expect(alert).toHaveBeenLastCalledWith('Error', 'User not found', expect.anything())
})

test('a new friend is invited in the active course, or in another one if that has too few words', async () => {
  const courses = [
    { Language: 'English', Title: 'Beginner' },
    { Language: 'Deutsch', Title: 'Tourism' },
    { Language: 'Deutsch', Title: 'Few' },
  ].map((row) => UserLanguageModel.createFromObject(row))
  const [oldest, active, few] = courses
  jest
    .spyOn(LocalDatabaseService.prototype, 'getTargetLanguage')
    .mockImplementation(async (_, title) => ({ getItems: () => (title === 'Few' ? 5 : 300) }) as never)
  const popupData = EventModel.createFromObject({
    ...{ EventId: EventModel.EVENT_IDS.FRIEND_REQUEST_SENT, EventOptions: [{ mode: '2' }] },
    EventValues: ['Ben', 'ben', '0-m-1'],
  })
  for (const [learnt, invitedIn] of [
    [active, active],
    [few, oldest],
  ]) {
    const createMatchAndInviteUser = jest.fn(async () => true)
    const userCourses = { userCourses: courses, activeUserCourse: { userLanguage: learnt } }
    const stateContainer = { getState: () => ({ userCourses }) }
    const store = makeStore({ stateContainer, matchService: { createMatchAndInviteUser } } as never)
    await new FriendRequestService(store).onAddFriend()
    expect(jest.mocked(share).mock.lastCall?.[0]).toContain('"invitorTargetLanguage":"Deutsch"')
    render(
      <StoreContext value={store}>
        <FriendRequestAcceptedPopup
          navigation={navigation}
          route={{ key: 'popup', name: 'FriendRequestAcceptedPopup', params: { popupData } }}
        />
      </StoreContext>,
    )
    fireEvent.press(await screen.findByText('Yes, invite now'))
    const sent = [store.user, invitedIn, 'Ben', 'ben', false]
    await waitFor(() => expect(createMatchAndInviteUser).toHaveBeenCalledWith(...sent), { timeout: 4000 })
    screen.unmount()
  }
})

test('a user without a course can invite friends, and a dismissed invitation isn’t logged as shared', async () => {
  jest.mocked(share).mockResolvedValueOnce({ outcome: 'dismissed' })
  const store = makeStore()
  await new FriendRequestService(store).onAddFriend()
  const [text] = jest.mocked(share).mock.calls[0]
  expect(JSON.parse(text.split('\n').at(-1) ?? '')).toMatchObject({
    ...{ userId: 'anna', eventPairKey: 'pair', invitorTargetLanguage: '', matchInvite: 'false', sponsorID: '-1' },
  })
  expect(jest.mocked(store.logger.logEvent).mock.calls.map(([name]) => name)).toEqual([
    'invite_friend',
    'invite_friend_link_share_dismissed',
  ])
  const [sent] = await new LocalDatabaseService(store.logger).getEvents(store.user)
  expect([sent.getPairKey(), sent.getEventOptions()]).toEqual(['pair', [{ mode: '3' }]])

  jest.mocked(share).mockRejectedValueOnce(new Error('nothing to share with'))
  await new FriendRequestService(store).onAddFriend()
  expect(alert).toHaveBeenCalledTimes(1)

  // A full device can't note the invitation.
  jest.spyOn(LocalDatabaseService.prototype, 'addEvent').mockRejectedValueOnce(new Error('The disk is full'))
  jest.mocked(share).mockResolvedValueOnce({ outcome: 'shared' })
  await new FriendRequestService(store).onAddFriend()
  expect(share).toHaveBeenCalledTimes(3)
})

test('an accepted friend request stays accepted, even if the sender’s clock is ahead', async () => {
  const store = makeStore()
  const database = new LocalDatabaseService(store.logger)
  const request = EventModel.createFromObject({
    ...{ EventId: EventModel.EVENT_IDS.FRIEND_REQUEST_RECEIVED, EventOptions: [{ mode: '1' }], PairKey: 'from cleo' },
    OutsideTriggerValues: [{ id: 15, value: { friendId: 'cleo', friendData: { name: 'Cleo' } } }],
    Timestamp: Date.now() + 60_000,
  })
  await database.updateOrAddEventByPairKey(store.user, request, true)
  await acceptFriendRequest(store, request)
  expect((await database.getEventByPairKey(store.user, 'from cleo'))?.getEventOptions()).toEqual([{ mode: '2' }])
  // It may come out of the inbox again.
  expect(await database.updateOrAddEventByPairKey(store.user, request, true)).toBe(false)
})

test('a friend request shows in the feed again once the friendship has ended', async () => {
  mockListen.mockReturnValue(() => {})
  const request = EventModel.createFromObject({
    ...{ EventId: EventModel.EVENT_IDS.FRIEND_REQUEST_RECEIVED, EventOptions: [{ mode: '1' }], EventValues: ['Ben'] },
    OutsideTriggerValues: [{ id: EventModel.TRIGGER_IDS.ACCEPT_FRIEND_REQUEST, value: { friendId: 'id of Ben' } }],
  })
  stateContainer.dispatch({ type: 'SET_TICKER_EVENTS_ASYNC', generalEvents: [request] } as never)
  stateContainer.dispatch({ type: 'SET_TICKER_LOADING_ASYNC', loading: false })
  render(
    <StoreContext value={makeStore({ friends: people('Ben') })}>
      <NavigationContext value={navigation}>
        <Provider store={stateContainer}>
          <Ticker navigation={navigation} route={{ key: 'ticker', name: 'TickerStack', params: undefined }} />
        </Provider>
      </NavigationContext>
    </StoreContext>,
  )
  expect(screen.queryByText(/Ben/)).toBeNull()
  await act(async () => mockListen.mock.lastCall?.[1]({ val: () => null }))
  expect(screen.getByText(/Ben/)).toBeTruthy()
})
