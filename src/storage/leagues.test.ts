import { UserClubModel } from '#/core/records/UserClubModel'
import { setFull } from './testing/deviceDouble'
import { makeUser, rowsOf, service } from './testing/testService'

const user = makeUser(1, { Gender: 'w' })

test('a league counts the trainings in its courses, or in all', async () => {
  await service.createUserTablesWithoutUserLanguage(user)
  await service.addUserLanguage(user, 'English', 'Basic')
  const round = { language: 'English', title: 'Basic', points: 5, seconds: 0, hasStartedNewWords: false }
  await service.finishRound(user, round)
  expect(await service.getUserLeagues(1)).toEqual([])
  const [database, limited] = [service.databaseConnector, { HasCourseRestrictions: true }]
  await database.createTable('DBUser1', 'Leagues', ['HasCourseRestrictions'])
  await database.createTable('DBUser1', 'LeaguesCourses', [])
  await database.insertMultiple('DBUser1', 'Leagues', [
    { LeagueId: 'open', Score: 1 },
    { LeagueId: 'limited', Score: 1, ...limited },
    { LeagueId: 'other', Score: 1, ...limited },
  ])
  await database.insertMultiple('DBUser1', 'LeaguesCourses', [
    { LeagueId: 'limited', Language: 'English', Title: 'Basic', Score: 0 },
    { LeagueId: 'other', Language: 'English', Title: 'Other', Score: 0 },
  ])

  await service.finishRound(user, round)
  const scores = (await service.getUserLeagues(1)).map((league) => [
    league.getScore(),
    ...league.getCourses().map((each) => each.getScore()),
  ])
  expect(scores).toEqual([[6], [6, 5], [1, 0]])
})

test('a new sponsor replaces the old one, and a full disk changes neither the sponsor nor the clubs', async () => {
  expect(await service.checkPersonalSponsor(1)).toEqual([])
  await service.setPersonalSponsor(1, 3)
  await service.setPersonalSponsor(1, 4)
  await service.saveUserClubsLocal(1, [UserClubModel.createFromParams('c', 'Club', 0, 1)])
  await service.saveUserClubsLocal(1, null)
  setFull(true)
  await expect(service.setPersonalSponsor(1, 5)).rejects.toMatchObject({ code: 2000 })
  await expect(service.saveUserClubsLocal(1, [])).rejects.toMatchObject({ code: 2000 })
  expect(await service.checkPersonalSponsor(1)).toMatchObject([{ SponsorID: 4 }])
  expect(await service.getUserClubs(1)).toHaveLength(1)
  setFull(false)
  await service.removeUserClub(1, 'c')
  expect(await service.getUserClubs(1)).toEqual([])
})

test('challenges keep points and rank', async () => {
  expect([await service.getChallengePoints(1, 7), await service.getRankInChallenge(1, 7)]).toEqual([0, 0])
  await service.signUpToChallenge(1, 7, 42)
  await Promise.all([10, 5].map((points) => service.saveChallengePoints(1, '7', points)))
  expect([await service.getChallengePoints(1, '7'), await service.getRankInChallenge(1, 7)]).toEqual([15, 42])
  await service.setRankInChallenge(1, 7, 3)
  expect(await service.getRankInChallenge(1, 7)).toBe(3)

  for (const time of [1, 2]) await service.saveChallengeLeagueJoined(1, time, 'key')
  expect(await service.getChallengeLeagues(1)).toEqual([{ ID: 1, Accepted: 2, ChallengeKey: 'key' }])
})

test('creating a user’s tables again keeps their data', async () => {
  await service.createUserTablesWithoutUserLanguage(user)
  await service.finishMatch(user, 'm1', 1, 5)
  await service.createUserTablesWithoutUserLanguage(user)
  expect((await service.getStatistics(1)).getTimePlayed()).toBe(5)
  expect(await rowsOf('DBUser1', 'MoreSettings')).toHaveLength(1)
})
