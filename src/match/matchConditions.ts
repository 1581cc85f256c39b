import { waitForConnection } from '#/backend/database'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { activeCourseOf } from '#/core/activeCourse'
import { GameConstants, type InviteType } from '#/core/GameConstants'
import type { MatchInviteModel } from '#/core/records/MatchInviteModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { alert } from '#/platform/alerts'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { otherSide } from './sides'

const FEWEST_WORDS = 20

/** Whether the course has enough words. Where the device's catalogue lacks it, counts them. */
async function isPlayable({ user, logger }: ApplicationStore, course: UserLanguageModel): Promise<boolean> {
  const database = new LocalDatabaseService(logger)
  const [language, title] = [course.getLanguage(), course.getTitle()]
  const items = (await database.getTargetLanguage(language, title)).getItems()
  if (items > 0) return items >= FEWEST_WORDS
  const groups = await database.getSubtopicProgressFromWords(user.getId(), language, title)
  return [...groups.values()].reduce((count, group) => count + group.getWords().length, 0) >= FEWEST_WORDS
}

export async function playableOf(store: ApplicationStore, courses: UserLanguageModel[]): Promise<UserLanguageModel[]> {
  const answers = await Promise.all(courses.map((course) => isPlayable(store, course)))
  return courses.filter((_, index) => answers[index])
}

export const showTooFewWords = ({ navigation }: ApplicationStore): void =>
  navigation?.navigate('NavigateablePopupCenter', {
    header: t('POPUP_TITLE__NOT_ENOUGH_WORDS'),
    infoText: t('POPUP_TEXT__NOT_ENOUGH_WORDS'),
    primaryColoredButton: 1,
    primaryButtonText: t('GLOBAL__OK'),
    cancelable: true,
  })

/** Whether a match can be played in the course, by default the active one. If not, a popup says so. */
export async function requireEnoughWords(
  store: ApplicationStore,
  course: UserLanguageModel | undefined = activeCourseOf(store),
): Promise<boolean> {
  if (course && (await isPlayable(store, course))) return true
  showTooFewWords(store)
  return false
}

/** The active course, or else the first one with enough words. */
export async function findPlayable(store: ApplicationStore): Promise<UserLanguageModel | undefined> {
  const active = activeCourseOf(store)
  const { userCourses } = store.stateContainer.getState().userCourses
  const [playable] = await playableOf(store, active ? [active, ...userCourses] : userCourses)
  return playable ?? active
}

/**
 * The course in which the user can play the match of an invitation: the one of the user's own side, or the active one
 * where there is no such side yet. Without enough words in it, the match centre offers others.
 */
export async function courseForInvite(
  store: ApplicationStore,
  invitation: MatchInviteModel,
  type: InviteType,
): Promise<UserLanguageModel | undefined> {
  const { user, logger, navigation } = store
  const match = invitation.getMatch()
  const userType = otherSide(invitation.getInviterUserType())
  const side = match.getUserByType(userType)
  const isChallenge = type === GameConstants.INVITE_TYPES.INVITES
  const course = isChallenge
    ? activeCourseOf(store)
    : await new LocalDatabaseService(logger).getUserLanguageByLanguageAndTitle(
        user,
        side.getLanguage(),
        side.getTitle(),
      )
  if (course && (await isPlayable(store, course))) return course

  const about = { matchID: invitation.getMatchId(), eventPairKey: match.getEventPairKey() }
  const choice = isChallenge ? { joinMatch: true } : { resetLanguage: true, userType }
  alert(t('POPUP_TITLE__NOT_ENOUGH_WORDS'), t('POPUP_TEXT__NOT_ENOUGH_WORDS'), [
    { text: t('GLOBAL__CANCEL'), style: 'cancel' },
    {
      text: t('BUTTON_TITLE_ALERT__CHOOSE_COURSE_TITLE'),
      onPress: () => navigation?.navigate('MatchCenter', { ...about, ...choice }),
    },
  ])
}

/** Matches need a connection. Without one, an alert says so, and then `afterwards` is called. */
export async function requireConnection({ isConnected }: ApplicationStore, afterwards?: () => void): Promise<boolean> {
  const isThere =
    isConnected &&
    (await waitForConnection().then(
      () => true,
      () => false,
    ))
  if (!isThere)
    alert(t('ALERT__NEED_CONNECTION_TITLE'), t('ALERT__NEED_CONNECTION_FOR_DUZUDUVER_MESSAGE'), [
      { text: t('ALERT__OK'), onPress: afterwards },
    ])
  return isThere
}
