import { base64Encode, encryptAes } from '#/platform/crypto'
import * as links from '#/platform/links'
import { getCurrentLocale } from '#/texts/texts'
import { AppConfig } from '../AppConfig'
import { beginBusy } from '../busy'
import { type BranchInput, DefaultBranchInput } from '../DefaultBranchInput'
import { navigationRef } from '../navigationRef'
import { makeStore, makeUser } from '../testing/makeStore'

jest.mock('#/platform/links')

const friend = (name: string) => base64Encode(JSON.stringify({ name }))
const registration = { mail: 'z@example.org', language: 'fr', uid: 'uid' }

const cases: [string, Record<string, string>, Partial<BranchInput>][] = [
  ['nothing', {}, {}],
  ['a campaign', { '~campaign': 'spring' }, {}],
  ['two matches', { invitorMatchID: 'second', matchID: 'first' }, { matchId: 'second' }],
  [
    'a friend',
    {
      friendData: friend('Zoë 日本'),
      invitorData: '',
      userId: 'u',
      eventPairKey: 'k',
      sponsorID: '7',
      matchInvite: 'true',
    },
    { friendData: { name: 'Zoë 日本' }, userId: 'u', eventPairKey: 'k', sponsorId: '7', matchInvite: true },
  ],
  ['two friends', { friendData: friend('A'), invitorData: friend('B') }, { friendData: { name: 'B' } }],
  ['half a course', { courseLanguage: 'English' }, {}],
  ['a course', { courseLanguage: 'English', courseLevel: 'A1' }, { course: { language: 'English', title: 'A1' } }],
  [
    'a challenge',
    {
      challengeSponsor: '9',
      challengeWelcomeText: 'HELLO',
      challengeCourseLanguage: 'English',
      challengeCourseTitle: 'A1',
    },
    { sponsorId: '9', challengeWelcomeText: 'HELLO', course: { language: 'English', title: 'A1' } },
  ],
  [
    'a challenge that leaves the course to the learner',
    { challengeSponsor: '9', challengeWelcomeText: 'HELLO' },
    { sponsorId: '9', challengeWelcomeText: 'HELLO' },
  ],
  [
    'an unfinished challenge',
    {
      challengeSponsor: '9',
      challengeWelcomeText: 'HELLO',
      challengeCourseLanguage: 'undefined',
      challengeCourseTitle: 'undefined',
    },
    {},
  ],
  ['a match and a damaged friend', { matchID: 'm', friendData: 'x', userId: 'u' }, { matchId: 'm' }],
]

test.each(cases)('branchHandler takes the right parameters from a link with %s', (_, parameters, taken) => {
  const { store } = makeStore()
  store.setBranchHandler()
  store.branchHandler?.(parameters)
  expect(store.branchParameters).toEqual({ ...DefaultBranchInput, ...taken })
  store.resetBranchParameters()
  expect(store.branchParameters).toEqual(DefaultBranchInput)
})

test('a link’s prepared account is taken only by the edition for professions, and its language only if it exists', () => {
  jest.replaceProperty(AppConfig, 'REGISTRATION_LINK_PASS_PHRASE', 'phrase')
  const { store } = makeStore()
  store.setBranchHandler()
  // A "+" that nobody has escaped arrives as a blank.
  const p = encryptAes('pässword', 'phrase').replaceAll('+', ' ')
  const link = { ...registration, p, companyId: '100007', validated: '5', displayLanguage: 'fr' }
  store.branchHandler?.(link)
  expect([store.branchParameters, store.hasOtherEditionsLink]).toEqual([DefaultBranchInput, true])

  jest.replaceProperty(AppConfig, 'FORK', AppConfig.FORKS.FELDOR)
  store.branchHandler?.({ ...link, p: 'wrong' })
  expect(store.branchParameters).toEqual(DefaultBranchInput)
  store.branchHandler?.(link)
  expect(store.branchParameters).toMatchObject({
    ...{ mail: 'z@example.org', password: 'pässword', locale: 'fr', userId: 'uid' },
    ...{ sponsorId: '100007', validated: '5', directLogin: null },
  })
  expect(getCurrentLocale()).toBe('fr')
  store.branchHandler?.({ displayLanguage: '../../etc' })
  expect(getCurrentLocale()).toBe('fr')
})

test('a link doesn’t restart the app until the home screen allows it', async () => {
  let deliver = (_parameters: Record<string, string>) => {}
  jest.mocked(links.subscribeToLinks).mockImplementation((handler) => {
    deliver = handler
    return () => {}
  })
  const { store, navigate, cloud } = makeStore()
  await store.setUser(makeUser(1, 'a'))
  store.setMatchInviteHandler()
  store.isFirstLoad = false

  const activated = store.activateBranchLinkHandling()
  deliver({ matchID: 'm', displayLanguage: 'fr' })
  await activated
  deliver({ displayLanguage: 'de' })
  expect(getCurrentLocale()).toBe('fr')
  expect(store.branchParameters.matchId).toBe('m')
  expect(navigate).not.toHaveBeenCalled()

  store.doRestartAfterBranchLink = true
  deliver({ '~campaign': 'spring' })
  expect(navigate).not.toHaveBeenCalled()
  deliver({ userId: 'u' })
  expect(navigate).toHaveBeenCalledWith('StartStack', { screen: 'AppStart' })
  expect(store.isFirstLoad).toBe(true)
  expect(cloud.removeDuzuDuverInviteHandler).toHaveBeenCalledWith('a')
  expect(links.subscribeToLinks).toHaveBeenCalledTimes(1)
})

test('a link doesn’t interrupt the onboarding, unless it brings a prepared account', () => {
  jest.replaceProperty(AppConfig, 'FORK', AppConfig.FORKS.FELDOR)
  jest.replaceProperty(AppConfig, 'REGISTRATION_LINK_PASS_PHRASE', 'phrase')
  jest.spyOn(navigationRef, 'isReady').mockReturnValue(true)
  const state = { index: 0, routes: [{ name: 'StartStack' }] }
  jest.spyOn(navigationRef, 'getRootState').mockReturnValue(state as never)
  const { store, navigate } = makeStore()
  store.setBranchHandler()
  store.doRestartAfterBranchLink = true
  store.branchHandler?.({ matchID: 'm' })
  expect([store.branchParameters.matchId, navigate.mock.calls]).toEqual(['m', []])
  store.branchHandler?.({ ...registration, p: encryptAes('password', 'phrase') })
  expect(navigate).toHaveBeenCalledTimes(1)
  jest.restoreAllMocks()
})

test('keepUnfollowedLink keeps a link for the next start only if one has arrived', () => {
  const keep = jest.mocked(links.keepLink).mockClear().mockResolvedValue()
  const { store } = makeStore()
  store.setBranchHandler()
  store.keepUnfollowedLink()
  expect(keep).not.toHaveBeenCalled()
  store.branchHandler?.({ userId: 'u' })
  store.keepUnfollowedLink()
  expect(keep).toHaveBeenCalledTimes(1)
})

test('a link that arrives while the user is busy is followed afterwards, or at the next start', async () => {
  jest.mocked(links.keepLink).mockClear().mockResolvedValue()
  const { store, navigate } = makeStore()
  store.setBranchHandler()
  store.doRestartAfterBranchLink = true
  const leave = beginBusy(() => true)
  store.branchHandler?.({ matchID: 'm' })
  expect(links.keepLink).toHaveBeenCalledTimes(1)
  leave()
  // Another round begins at once.
  const leaveNext = beginBusy(() => true)
  await new Promise(setImmediate)
  expect(navigate).not.toHaveBeenCalled()
  leaveNext()
  await new Promise(setImmediate)
  expect(navigate.mock.calls).toEqual([['StartStack', { screen: 'AppStart' }]])
})
