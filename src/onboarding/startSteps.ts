import { endFirstScreen } from '#/basics/firstScreen'
import { PromiseHelper } from '#/basics/PromiseHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { ERROR_IDS } from '#/core/errorIds'
import { alert } from '#/platform/alerts'
import { getInstallReferrer, getLocaleTag } from '#/platform/device'
import { freeSpace } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { setCurrentLocale, t } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'
import { linkedSponsorId } from './linkedSponsor'

const MIN_FREE_BYTES = 200_000_000
const LINK_TIMEOUT_MS = 3000
const SPONSORS_TIMEOUT_MS = 8000
const URGENT_SYNC_TIMEOUT_MS = 60_000

async function checkFreeSpace() {
  if ((await freeSpace()) < MIN_FREE_BYTES)
    alert(t('ALERT_DEVICE_STORAGE_ALMOST_FULL_TITLE'), t('ALERT_DEVICE_STORAGE_ALMOST_FULL_MESSAGE'))
}

async function checkVersion() {
  const minimum = await new AsyncStorageService().getMinVersion()
  if (minimum !== null && AppConfig.VERSION_NUMBER < minimum)
    alert(
      t('ALERT_PRESTART__NOT_SUPPORTED_APP_VERSION_TITLE'),
      t('ALERT_PRESTART__NOT_SUPPORTED_APP_VERSION_MESSAGE', { forkName: AppConfig.FORK_NAME }),
    )
}

/** Prepares the device before the app can be used. No failure here keeps a user out. */
export async function prepareDevice(store: ApplicationStore): Promise<void> {
  const { logger } = store
  const log = (error: unknown) => logger.logWarning(error, ERROR_IDS.PRESTART_COMPONENT_WILL_MOUNT_01)
  store.initConnectionHandler()
  store.initAppStateChangeHandler()
  store.initDeviceCountryHandler()
  store.initLogger()

  const service = new LocalDatabaseService(logger)
  const linkRead = store.activateBranchLinkHandling()
  await setCurrentLocale(getLocaleTag())
  for (const step of [checkFreeSpace, checkVersion]) step().catch(log)
  await Promise.all([
    service
      .clearUsersTable()
      .catch((error) => {
        log(error)
        // No users will be found either: without a message, all would seem lost.
        showFailure(undefined, error)
      })
      .then(() => service.encryptCredentialsInitially())
      .catch(log),
    PromiseHelper.withTimeout(linkRead, LINK_TIMEOUT_MS).catch(log),
  ])
}

/** Waits for common data only when those on the device can't be used any more. */
export async function syncUrgently(store: ApplicationStore): Promise<void> {
  if (!(await store.urgentSyncNeeded)) return
  await PromiseHelper.withTimeout(store.commonsLoaderTask, URGENT_SYNC_TIMEOUT_MS).catch((error) =>
    store.logger.logWarning(error),
  )
}

/** Takes over the colour of the sponsor whose link has opened the app, if any, and returns it. */
export async function applyLinkedSponsorColor(store: ApplicationStore): Promise<string | undefined> {
  const id = linkedSponsorId(store)
  if (id === undefined) return undefined
  endFirstScreen()
  await store.commonsLoader.bringSponsor(id, SPONSORS_TIMEOUT_MS)
  const sponsors = await new AsyncStorageService().getSponsors()
  const color = sponsors?.[id]?.PrimaryColor
  // A current user already has a sponsor.
  if (!color || store.user.getId()) return undefined
  store.colorPrimary = color
  return color
}

/** Whether the user quit onboarding before choosing a course: no courses and no points yet. */
export async function lacksFirstCourse({ user, logger }: ApplicationStore): Promise<boolean> {
  const database = new LocalDatabaseService(logger)
  if ((await database.getUserLanguages(user)).length > 0) return false
  return (await database.getStatistics(user.getId())).getScore() === 0
}

/** Restores the language whose layout needed a restart of the app. */
export async function checkLanguageRestart(): Promise<void> {
  const code = await new AsyncStorageService().getLangKeyAfterRestart()
  if (code) await setCurrentLocale(code)
}

export async function setInstallReferrer(store: ApplicationStore): Promise<void> {
  const referrer = await getInstallReferrer()
  if (!referrer) return
  const items = referrer.split('&').map((item) => item.split('=').slice(0, 2))
  store.logger.setUserProperties({ user_utm_params: Object.fromEntries(items) })
}
