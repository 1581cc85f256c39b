import { testPlayers } from '#/backend/testing/testPlayers'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { SponsorModel } from '#/core/records/SponsorModel'
import type { CatalogueRow } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { logger, service } from '#/storage/testing/testService'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))

const cloud = testPlayers()

test.each([
  ['offers courses', ['de']],
  ['has only withdrawn courses', []],
])(
  'offerBotMatch creates a match with the bot in a course with enough words, if the catalogue %s',
  async (_, available) => {
    const { user, id, run } = await cloud.join('Zoë')
    const catalogue = [
      { language: 'French', title: 'A1', items: 19, available },
      { language: 'English', title: 'B1', items: 20, available },
    ]
    await service.updateTargetLanguages(catalogue as CatalogueRow[])
    const { MatchService } = await import('./MatchService')
    const sponsor = SponsorModel.createFromObject({ SponsorID: 7 }, 'en')
    const navigate = jest.fn()
    const store = {
      user,
      logger,
      sponsor,
      deviceCountry: 'de',
      navigation: { navigate },
    } as unknown as ApplicationStore
    const [french, english] = catalogue.map(({ language, title }) =>
      UserLanguageModel.createFromObject({ Language: language, Title: title }),
    )
    const offer = (courses: UserLanguageModel[]) =>
      run(() => new MatchService(store).offerBotMatch(courses, { name: 'Bo', character: '0-m-0' }))
    await offer([french])
    expect(navigate).toHaveBeenCalledWith('NavigateablePopupCenter', expect.anything())
    await offer([...Array(30).fill(french), english])

    const [invite] = Object.values(cloud.read(`duzuDuverInvites/${id}/nowReady`) as Record<string, { matchId: string }>)
    expect(invite).toMatchObject({
      inviterUserType: 'guestUser',
      match: { guestUser: { userName: 'Bo', userID: '0' } },
    })
    expect(cloud.read(`duzuDuveres/${invite.matchId}/match`)).toMatchObject({
      homeUser: { userID: id, language: 'English', sponsorId: 7 },
      guestUser: { userName: 'Bo', language: expect.any(String) },
    })
  },
)
