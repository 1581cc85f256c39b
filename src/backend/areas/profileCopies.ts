import { monthKey } from '#/basics/monthKey'
import { DateHelper } from '#/core/DateHelper'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { isSame } from '#/storage/sync/merge'
import { updateEverywhere } from '../database'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { type Path, path } from '../path'
import { currentClubs } from './clubs'
import { joining } from './globalLeagues'

const fieldsAt = (place: string[], fields: object): Record<Path, unknown> =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [path(...place, name), value]))

/** What others see of the user: the same everywhere, but for the points. */
async function describeUser(service: FirebaseDatabaseService, user: UserModel) {
  const local = new LocalDatabaseService(service.logger)
  const id = user.getFirebaseId()
  const statistics = await local.readStatistics(user.getId())
  const [name, character, score] = [user.getName(), user.getCharacter(), statistics.getScore()]
  const places = fieldsAt(['publicInformation', id], {
    ...{ name, character, score },
    timePlayed: statistics.getTimePlayed(),
    starCount: statistics.getTrainingsScore(),
  })
  for (const club of await currentClubs(service, user))
    Object.assign(
      places,
      fieldsAt(['clubs', club.getClubId(), 'members', id], { name, character, score: club.getScore() }),
    )
  for (const league of await local.getUserLeagues(user.getId()))
    Object.assign(places, fieldsAt(['leagues', league.getLeagueId(), 'members', id], { score: league.getScore() }))
  const challenges = (await local.getChallengeLeagues(user.getId())).filter(({ Accepted }) =>
    DateHelper.isInCurrentMonth(Accepted),
  )
  for (const { Accepted, ChallengeKey } of challenges) {
    const month = ['challengeLeagues', ChallengeKey, monthKey(Accepted)]
    for (const place of [
      [id, 'data'],
      ['info', id],
    ])
      Object.assign(places, fieldsAt([...month, ...place], { name, character }))
  }
  return { entry: { name, character, score }, places, challenges }
}

/** Names, avatars and scores are copied to wherever other users meet them. */
export const profileCopies = {
  service: {
    /** Brings what others see up to date, all at once, unless they know it. The device has to have what the cloud has. */
    async updateProfileCopies(this: FirebaseDatabaseService, userId: number): Promise<void> {
      const local = new LocalDatabaseService(this.logger)
      const user = await local.getUser(userId)
      const id = user.getFirebaseId()
      const { entry, places, challenges } = await describeUser(this, user)
      const { Told: told = {} } = await local.getSyncBase(user)
      if (isSame(told, places)) return
      // A user who joined offline has no entry yet: a name and a jersey alone would make none that counts.
      for (const { Accepted, ChallengeKey } of challenges)
        if (!(path('challengeLeagues', ChallengeKey, monthKey(Accepted), 'info', id, 'name') in told))
          await this.joinChallengeLeague(user, Accepted, ChallengeKey)
      // All of it in one attempt: the cloud refuses it when the user's league has been split since it was asked for.
      await this.firebaseConnector.attempt('updateProfileCopies', async () => {
        const league = await this.getCurrentQuorvoLeague(user)
        const friends = Object.keys((await this.getFriends(id)) ?? {})
        await updateEverywhere(
          Object.assign(
            { ...places },
            league ? await joining(league, id, entry) : {},
            ...friends.map((friend) => fieldsAt(['friends', friend, id], entry)),
          ),
        )
      })
      await local.noteTold(userId, places)
    },
  },
}
