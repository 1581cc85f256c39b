import { StatisticsModel } from '#/core/records/StatisticsModel'
import type { UserClubModel } from '#/core/records/UserClubModel'
import type { UserModel } from '#/core/records/UserModel'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { updateEverywhere } from '../database'
import type { FirebaseDatabaseService } from '../FirebaseDatabaseService'
import { type Path, path } from '../path'
import { presentClubs } from './clubs'

/** What others see of a user in their lists. */
interface Entry {
  name?: string
  character?: string
  score?: number
}

const fieldsAt = (place: string[], fields: object): Record<Path, unknown> =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [path(...place, name), value]))

/** Changes fields of the user's own record, and their copies with friends, in the league and in clubs, all at once. */
async function change(
  service: FirebaseDatabaseService,
  user: UserModel,
  own: Record<Path, unknown>,
  entry: Entry,
  clubEntry: (club: UserClubModel) => Record<Path, unknown> = (club) =>
    fieldsAt(['clubs', club.getClubId(), 'members', user.getFirebaseId()], entry),
): Promise<void> {
  const id = user.getFirebaseId()
  const clubs = await presentClubs(service, user)
  // All of it in one attempt: the cloud refuses it when the user's league has been split since it was asked for.
  await service.firebaseConnector.attempt('multiPathUpdate', async () => {
    const league = await service.getCurrentQuorvoLeague(user)
    const friends = Object.keys((await service.getFriends(id)) ?? {})
    const changes = [
      own,
      league ? fieldsAt(['quorvoLeagues', league, 'members', id], entry) : {},
      ...friends.map((friend) => fieldsAt(['friends', friend, id], entry)),
      ...clubs.map(clubEntry),
    ]
    await updateEverywhere(Object.assign({}, ...changes))
  })
}

async function changeProfile(service: FirebaseDatabaseService, user: UserModel, own: object, entry: Entry) {
  const id = user.getFirebaseId()
  if (id) await change(service, user, fieldsAt(['users', id, 'user'], own), entry)
}

/** Names, avatars and scores are copied to wherever other users meet them. */
export const profileCopies = {
  service: {
    async updateUsernameAndGenderAndCharacter(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const [name, character] = [user.getName(), user.getCharacter()]
      const own = { Name: name, Character: character, Gender: user.getGender() }
      await changeProfile(this, user, own, { name, character })
    },

    async setUserCharacter(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const [name, character] = [user.getName(), user.getCharacter()]
      await changeProfile(this, user, { Name: name, Character: character }, { name, character })
    },

    async updateCharacter(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const character = user.getCharacter()
      await changeProfile(this, user, { Character: character }, { character })
    },

    /** Brings the device's totals to everybody. */
    async updateForeignUserScores(this: FirebaseDatabaseService, user: UserModel): Promise<void> {
      const id = user.getFirebaseId()
      if (!id) return
      const statistics = await new LocalDatabaseService(this.logger).getStatistics(user.getId())
      // The zeros of a device that can't be read.
      if (!statistics.getScore()) return
      const { TrainingsScore, MatchesScore, Score } = StatisticsModel.serialize(statistics)
      const own = fieldsAt(['users', id, 'statistics'], { TrainingsScore, MatchesScore, Score })
      await change(this, user, own, { score: Score }, (club) => ({
        [path('users', id, 'clubs', club.getClubId(), 'Score')]: club.getScore(),
        [path('clubs', club.getClubId(), 'members', id, 'score')]: club.getScore(),
      }))
    },
  },
}
