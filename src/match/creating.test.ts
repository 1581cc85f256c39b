import { testPlayers } from '#/backend/testing/testPlayers'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { SponsorModel } from '#/core/records/SponsorModel'
import type { CatalogueRow } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { logger, service } from '#/storage/testService'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/deviceDouble'))

const cloud = testPlayers()

test('the bot that a notification has named waits in a match of the learner', async () => {
  const { user, id, run } = await cloud.join('Zoë')
  await service.updateTargetLanguages([{ language: 'French', title: 'A1' } as CatalogueRow])
  const { MatchService } = await import('./MatchService')
  const sponsor = SponsorModel.createFromObject({ SponsorID: 7 }, 'en')
  const store = { user, logger, sponsor, deviceCountry: 'de' } as unknown as ApplicationStore
  const courses = [UserLanguageModel.createFromObject({ Language: 'English', Title: 'B1' })]
  await run(() => new MatchService(store).offerBotMatch(courses, { name: 'Bo', character: '0-m-0' }))

  const [invite] = Object.values(cloud.read(`duzuDuverInvites/${id}/nowReady`) as Record<string, { matchId: string }>)
  expect(invite).toMatchObject({ inviterUserType: 'guestUser', match: { guestUser: { userName: 'Bo', userID: '0' } } })
  expect(cloud.read(`duzuDuveres/${invite.matchId}/match`)).toMatchObject({
    homeUser: { userID: id, language: 'English', sponsorId: 7 },
    guestUser: { language: 'French' },
  })
})
