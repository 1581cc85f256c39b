import { connection } from '#/backend/database'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { ActiveCourse } from '#/core/state/actions'
import { alert } from '#/platform/alerts'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'

const FEWEST_WORDS = 20

/** A course outside the catalogue doesn't tell its number of words. */
async function countWords({ user, logger }: ApplicationStore, { userLanguage, targetLanguage }: ActiveCourse) {
  const items = targetLanguage.getItems()
  if (items !== -1) return items
  const database = new LocalDatabaseService(logger)
  const [language, title] = [userLanguage.getLanguage(), userLanguage.getTitle()]
  const groups = await database.getSubtopicProgressFromWords(user.getId(), language, title)
  return [...groups.values()].reduce((count, group) => count + group.getWords().length, 0)
}

/** Whether a match can be played in the course, by default the active one. If not, a popup says so after `delay` ms. */
export async function hasEnoughWords(
  store: ApplicationStore,
  course: ActiveCourse | null | undefined = store.stateContainer.getState().userCourses.activeUserCourse,
  delay = 0,
): Promise<boolean> {
  if (course && (await countWords(store, course)) >= FEWEST_WORDS) return true
  setTimeout(() => {
    store.navigation?.navigate('NavigateablePopupCenter', {
      header: t('POPUP_TITLE__NOT_ENOUGH_WORDS'),
      infoText: t('POPUP_TEXT__NOT_ENOUGH_WORDS'),
      primaryColoredButton: 1,
      primaryButtonText: t('GLOBAL__OK'),
      cancelable: true,
    })
  }, delay)
  return false
}

/** Matches need a connection. Without one, an alert says so, and then `afterwards` is called. */
export async function hasConnection({ isConnected }: ApplicationStore, afterwards?: () => void): Promise<boolean> {
  const isThere =
    isConnected &&
    (await connection().then(
      () => true,
      () => false,
    ))
  if (!isThere)
    alert(t('ALERT__NEED_CONNECTION_TITLE'), t('ALERT__NEED_CONNECTION_FOR_DUZUDUVER_MESSAGE'), [
      { text: t('ALERT__OK'), onPress: afterwards },
    ])
  return isThere
}
