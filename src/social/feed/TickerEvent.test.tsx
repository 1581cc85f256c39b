import { render, screen, waitFor } from '@testing-library/react-native'
import { ActivityIndicator } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { EventModel } from '#/core/records/EventModel'
import { SponsorModel } from '#/core/records/SponsorModel'
import { UserModel } from '#/core/records/UserModel'
import { StoreContext } from '#/core/useStore'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'
import { testStore } from '#/ui/testing/testStore'
import { getSymbolImagePath } from './eventPictures'
import { TickerEvent } from './TickerEvent'

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  useNavigation: () => ({ isFocused: () => true, addListener: () => () => {} }),
}))

test('a card in the feed keeps its text and button if its picture can’t be loaded', async () => {
  const store = testStore({
    user: UserModel.createFromObject({ ID: 1, FirebaseId: 'anna' }),
    ...{ sponsor: SponsorModel.createDummySponsor(), streaks: {} },
    downloader: { downloadFile: jest.fn().mockRejectedValue(new Error('Too many parallel downloads for too long')) },
  })
  const event = EventModel.createFromObject({
    ...{ EventId: EventModel.EVENT_IDS.TICKER_MESSAGE, Timestamp: Date.now(), EventValues: ['New boots!'] },
    EventOptions: [{ DataImage: '/Images/Ticker/boots.png' }],
    OutsideTriggerValues: [{ id: EventModel.TRIGGER_IDS.LINK, value: { link: 'x', linkText: 'Look' } }],
  })
  render(
    <StoreContext value={store}>
      <TickerEvent event={event} />
    </StoreContext>,
  )
  await waitFor(() => expect(screen.UNSAFE_queryByType(ActivityIndicator)).toBeNull(), { timeout: 4000 })
  expect(store.downloader.downloadFile).toHaveBeenCalledWith('Images/Ticker/boots.png', 'TickerImages/boots.png')
  expect(screen.getByText('New boots!')).toBeTruthy()
  expect(screen.getByText('Look')).toBeTruthy()
})

test('a match won by fewer errors shows the picture of a winner', async () => {
  const board = { homeScore: 5, guestScore: 5, homeUserId: 'anna', opponentId: 'ben' }
  const event = EventModel.createFromObject({
    ...{ EventId: EventModel.EVENT_IDS.LIVE_MATCH, EventOptions: [{ mode: '16' }] },
    InsideTriggerValues: [{ id: EventModel.TRIGGER_IDS.MATCH_RESULT, value: board }],
    OutsideTriggerValues: [{ id: EventModel.TRIGGER_IDS.REMATCH, value: { userResult: 3 } }],
  })
  const { picture } = await getSymbolImagePath(event, testStore({}))
  expect(picture).toBe(AppConfig.MASCOT_MAP.matchWonTicker)
})

test('friends wear their own jerseys, unless the sponsor hides those of others', async () => {
  jest.spyOn(ProfilePictureHelper, 'getFriendProfilePicture').mockResolvedValue('')
  jest.spyOn(ProfilePictureHelper, 'getRandomAvatarFromOwnSponsor').mockResolvedValue('own')
  jest.spyOn(ProfilePictureHelper, 'getAvatarPath').mockImplementation(async (character) => `${character}.png`)
  const { FRIEND_REQUEST_RECEIVED, LIVE_MATCH } = EventModel.EVENT_IDS
  for (const [EventId, mode] of [
    [FRIEND_REQUEST_RECEIVED, '1'],
    [LIVE_MATCH, '21'],
  ])
    for (const [isBlockingSponsors, uri] of [
      [false, '7-w-1.png'],
      [true, 'own.png'],
    ]) {
      const event = EventModel.createFromObject({
        EventId,
        EventOptions: [{ mode }],
        EventValues: ['B', 'ben', '7-w-1'],
      })
      const sponsor = { isBlockingSponsors: () => isBlockingSponsors, getSponsorID: () => 8 }
      expect(await getSymbolImagePath(event, testStore({ sponsor }))).toEqual({ picture: { uri }, friendId: 'ben' })
    }
})
