import { keyOfTime } from '#/backend/pushKey'
import { testPlayers } from '#/backend/testing/testPlayers'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { isOffline } from '#/core/ErrorModel'
import { GameConstants } from '#/core/GameConstants'
import { MatchInviteModel } from '#/core/records/MatchInviteModel'
import { MatchUserModel } from '#/core/records/MatchUserModel'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { UserModel } from '#/core/records/UserModel'
import { setLineDead } from '#/platform/lineState'
import { reset } from '#/storage/testing/deviceDouble'
import { LocalDatabaseService, logger } from '#/storage/testing/testService'
import type { LiveMatch } from './screen/LiveMatch'

jest.mock('#/platform/alerts')

const { INVITES } = GameConstants.INVITE_TYPES
const course = UserLanguageModel.createFromParams(1, 'Deutsch', 'Beginner', 0, 0)
const cloud = testPlayers()

/** A player who opens every match that the app leads to. */
async function makePlayer(name: string, known?: UserModel) {
  const player = await cloud.join(name, known)
  const { user, run, id } = player
  const opened: string[] = []
  const store = {
    ...{
      user,
      wantedUser: user,
      isConnected: true,
      sponsor: { getSponsorID: () => 1 },
      navigation: { navigate: jest.fn() },
    },
    logger: { ...logger, logError: jest.fn(), logDuzuDuverEvent: async () => {} },
    navigateToMatch: (matchId: string) => opened.push(matchId),
  } as unknown as ApplicationStore
  const { MatchService } = await import('./MatchService')
  const matches = run(() => new MatchService(store))
  const inbox = () => {
    const stored = (cloud.read(`duzuDuverInvites/${id}/invites`) ?? {}) as Record<string, { matchId: string }>
    // The store takes away what leads to a match that is open.
    return Object.values(stored).filter(({ matchId }) => !opened.includes(matchId))
  }
  const accept = async (delay: number) => {
    while (inbox().length === 0) await pause(1)
    await pause(delay)
    const invitation = MatchInviteModel.createFromObject(inbox()[0])
    await run(() => matches.acceptMatchInvite(invitation, INVITES, course))
  }
  return { ...player, matches, opened, inbox, accept }
}
const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms))

const DAY = 86_400_000
/** The id of a match that was made so much later than now. */
const madeAt = (ms: number) => keyOfTime(Date.now() + ms)

beforeEach(() => {
  const catalogued = TargetLanguageModel.createFromObject({ items: 20 })
  jest.spyOn(LocalDatabaseService.prototype, 'getTargetLanguage').mockResolvedValue(catalogued)
})

test('two friends who invite each other at the same moment come into one match, fifty times', async () => {
  const [anna, ben] = [await makePlayer('Anna'), await makePlayer('Ben')]
  for (let round = 0; round < 50; round++) {
    const invite = (one: typeof anna, other: typeof anna) =>
      one.run(() => one.matches.createMatchAndInviteUser(one.user, course, '', other.id))
    expect(await Promise.all([invite(anna, ben), invite(ben, anna)])).toEqual([true, true])
    await Promise.all([anna.accept(round % 5), ben.accept((round * 3) % 7)])
    expect(anna.opened.at(-1)).toBe(ben.opened.at(-1))
    expect(new Set(anna.opened).size).toBe(round + 1)
    const match = cloud.read(`duzuDuveres/${anna.opened.at(-1)}/match`) as Record<string, { userID: string }>
    expect([match.homeUser.userID, match.guestUser.userID].sort()).toEqual([anna.id, ben.id].sort())
    cloud.write('duzuDuverInvites', null)
  }
})

test('findOwnMatch returns the own match only if it is older than the friend’s, even after a restart', async () => {
  const [anna, ben] = [await makePlayer('Anna'), await makePlayer('Ben')]
  await anna.run(() => anna.matches.createMatchAndInviteUser(anna.user, course, '', ben.id))
  const { matchId } = Object.values(cloud.read(`duzuDuverInvites/${ben.id}/invites`) as object)[0]
  await jest.isolateModulesAsync(async () => {
    const { findOwnMatch } = await import('./mutualInvites')
    const find = (theirs: string) => anna.run(() => findOwnMatch(anna.matches, ben.id, theirs))
    expect(await find(madeAt(5_000))).toMatchObject({ matchId })
    expect(await find(madeAt(-5_000))).toBeUndefined()
  })
})

test('findOwnMatch ignores an own match that is a day older than the friend’s, and returns a newer one that they joined', async () => {
  const [anna, ben] = [await makePlayer('Anna'), await makePlayer('Ben')]
  const { findOwnMatch } = await import('./mutualInvites')
  const invite = () => anna.run(() => anna.matches.createMatchAndInviteUser(anna.user, course, '', ben.id))
  const find = (theirs: string) => anna.run(() => findOwnMatch(anna.matches, ben.id, theirs))
  await invite()
  expect(await find(madeAt(DAY))).toBeUndefined()
  // Now hers is the newer one. He comes, and she accepts what he had sent on the day before.
  cloud.write('duzuDuverInvites', null)
  await invite()
  await ben.accept(0)
  expect(await find(madeAt(-DAY))).toMatchObject({ matchId: ben.opened[0] })
  // He was there, and has invited her on the next day.
  expect(await find(madeAt(DAY))).toBeUndefined()
})

test('mutual invitations lead into one match even if the user accepts on another device', async () => {
  const [anna, ben] = [await makePlayer('Anna'), await makePlayer('Ben')]
  const tablet = await makePlayer('Anna', anna.user)
  const invite = (one: typeof anna, other: typeof anna) =>
    one.run(() => one.matches.createMatchAndInviteUser(one.user, course, '', other.id))
  for (const [first, second] of [
    [anna, ben],
    [ben, anna],
  ]) {
    await invite(first, second)
    await invite(second, first)
    // Here, all devices share one memory: the tablet must not find in it what the phone has done.
    reset()
    await Promise.all([tablet.accept(0), ben.accept(0)])
    expect(tablet.opened.at(-1)).toBe(ben.opened.at(-1))
    cloud.write('duzuDuverInvites', null)
  }
})

test('accepting an invitation over a dead connection fails soon, and keeps the invitation', async () => {
  const [anna, ben] = [await makePlayer('Anna'), await makePlayer('Ben')]
  await ben.run(() => ben.matches.createMatchAndInviteUser(ben.user, course, '', anna.id))
  const read = jest.spyOn(anna.matches.firebaseDatabaseService, 'getLastInvitation')
  read.mockImplementationOnce(() => {
    setLineDead(true)
    return new Promise(() => {})
  })
  const failure = await anna.accept(0).catch((error) => error)
  setLineDead(false)
  expect(isOffline(failure)).toBe(true)
  expect(anna.inbox()).toHaveLength(1)
})

test('a rematch with a bot that failed over a dead connection sends no invitation later', async () => {
  const anna = await makePlayer('Anna')
  const { askForRematch } = await import('./screen/rematch')
  jest.spyOn(LocalDatabaseService.prototype, 'getUserLanguageByLanguageAndTitle').mockResolvedValue(course)
  const { store, user, firebaseDatabaseService: service } = anna.matches
  Object.assign(store, { matchService: anna.matches })
  const [own, opponent] = [
    { userID: anna.id, collectedPoints: true },
    { userID: '0', userName: 'Mina' },
  ]
  const live = {
    ...{ store, user, cloud: service, params: { matchID: 'm' }, isBotMatch: true, isOpen: true },
    ...{ ownSide: MatchUserModel.createFromObject(own), opponent: MatchUserModel.createFromObject(opponent) },
    ...{ warn: () => () => {}, update() {} },
  } as unknown as LiveMatch
  const make = service.createDuzuDuver
  const making = jest.spyOn(service, 'createDuzuDuver').mockImplementationOnce(async (...match) => {
    setLineDead(true)
    await pause(50)
    setLineDead(false)
    return make.apply(service, match)
  })
  const leave = jest.fn()
  const invitations = () => Object.keys(cloud.read(`duzuDuverInvites/${anna.id}/nowReady`) ?? {}).length
  await anna.run(() => askForRematch(live, leave))
  await making.mock.results[0].value
  await pause(50)
  expect([leave.mock.calls.length, invitations()]).toEqual([0, 0])
  await anna.run(() => askForRematch(live, leave))
  expect([leave.mock.calls.length, invitations()]).toEqual([1, 1])
})

test('an invitation can be accepted again after the connection broke while joining its match', async () => {
  const [anna, ben] = [await makePlayer('Anna'), await makePlayer('Ben')]
  await ben.run(() => ben.matches.createMatchAndInviteUser(ben.user, course, '', anna.id))
  const sdk = await import('#/backend/sdk')
  // The cloud's library tells of it.
  jest.spyOn(console, 'warn').mockImplementationOnce(() => {})
  const { firebaseDatabaseService: service } = anna.matches
  const join = service.joinDuzuDuver
  jest.spyOn(service, 'joinDuzuDuver').mockImplementationOnce((matchId, id, side, goOn) => {
    const { runTransaction } = sdk
    // Once the guest's side is sent, and before the answer.
    const sendAndBreak = ((...transaction: Parameters<typeof runTransaction>) => {
      const sent = runTransaction(...transaction)
      sdk.goOffline(sdk.database)
      sdk.goOnline(sdk.database)
      return sent
    }) as typeof runTransaction
    const goOnAndBreak = () => {
      goOn?.()
      Object.defineProperty(sdk, 'runTransaction', { value: sendAndBreak, configurable: true })
    }
    return join.call(service, matchId, id, side, goOnAndBreak)
  })
  const failure = await anna.accept(0).catch((error) => error)
  Reflect.deleteProperty(sdk, 'runTransaction')
  expect([failure?.message, isOffline(failure)]).toEqual(['disconnect', true])
  expect(anna.inbox()).toHaveLength(1)
  await anna.accept(0)
  expect(anna.opened).toHaveLength(1)
})

test('a match with too few words is neither made nor offered', async () => {
  const [anna, ben] = [await makePlayer('Anna'), await makePlayer('Ben')]
  const before = cloud.read('duzuDuveres')
  const catalogued = TargetLanguageModel.createFromObject({ items: 2 })
  jest.spyOn(LocalDatabaseService.prototype, 'getTargetLanguage').mockResolvedValue(catalogued)
  const isSent = await anna.run(() => anna.matches.createMatchAndInviteUser(anna.user, course, 'Ben', ben.id))
  expect([isSent, ben.inbox(), cloud.read('duzuDuveres')]).toEqual([false, [], before])
})
