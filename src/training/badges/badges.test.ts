import type { Logger } from '#/core/Logger'
import { SkillsModel } from '#/core/records/SkillsModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { BadgesService, rankThresholds } from './BadgesService'
import { LeagueHelper } from './LeagueHelper'

test.each([
  [10, [10, 0]],
  [20, [20, 20, 0]],
  [120, [120, 50, 20, 0]],
  [499, [499, 400, 350, 300, 250, 200, 150, 100, 50, 20, 0]],
  [600, [600, 450, 400, 350, 300, 250, 200, 150, 100, 50, 20, 0]],
  [1999, [1999, 950, 450, 350, 300, 250, 200, 150, 100, 50, 20, 0]],
  [10_000, [10_000, 5000, 2500, 1000, 500, 250, 200, 150, 100, 50, 20, 0]],
  [100_000, [100_000, 50_000, 25_000, 12_500, 6000, 3000, 1500, 750, 350, 150, 20, 0]],
])('rankThresholds(%i) returns %j', (total, thresholds) => expect(rankThresholds(total)).toEqual(thresholds))

test.each([
  [10, 10, 0, 2, false],
  [0, 0, 0, 1, false],
  [19, 20, 0, 1, false],
  [520, 1000, 40, 11, true],
  [480, 1000, 40, 10, false],
  [1000, 1000, 10, 12, false],
  [30, 100, 40, 2, false],
])(
  'computeBadgeRank for %i of %i points, %i of them new, returns rank %i and a new badge: %s',
  async (gained, total, added, rank, isNew) => {
    const skills = SkillsModel.createFromParams(gained, total)
    jest.spyOn(LocalDatabaseService.prototype, 'getSkills').mockResolvedValue(skills)
    const service = new BadgesService({ logEvent() {} } as unknown as Logger)
    const { currRank, badgeUnlocked } = await service.computeBadgeRank(1, 'English', 'B1', added)
    expect([currRank, badgeUnlocked]).toEqual([rank, isNew])
  },
)

test.each([
  ['Personal finance', 1],
  ['__anna__Personal', 0],
])('completing the course "%s" logs %i event', async (title, count) => {
  jest.spyOn(LocalDatabaseService.prototype, 'getSkills').mockResolvedValue(SkillsModel.createFromParams(10, 10))
  const logEvent = jest.fn()
  await new BadgesService({ logEvent } as unknown as Logger).computeBadgeRank(1, 'English', title)
  expect(logEvent).toHaveBeenCalledTimes(count)
})

test('getLeagueStringByScore returns the league of a score', () => {
  expect([25_000_000, 5000, 4999, 100, 99].map(LeagueHelper.getLeagueStringByScore)).toEqual([
    ...['1st league', '1st league', '2nd league', '6th league', '7th league'],
  ])
})
