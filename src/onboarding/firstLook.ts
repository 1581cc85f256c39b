import { AppConfig } from '#/core/AppConfig'
import { getAllKeys, getItem, removeItem, setItem } from '#/platform/keyValueStore'
import { isStartedByLink } from '#/platform/startLink'
import type { LoginSteps } from './professions/LoginForm'

const isForProfessions = AppConfig.FORK === AppConfig.FORKS.FELDOR
const KEY = 'firstLook'
const GREETED = 'welcomeScreenShown'
const GREETING_MS = 5040

const isTrue = async (key: string) => (await getItem(key)) === 'true'

/** The introduction, or the greeting before it, unless the device has users. */
const isIntroductionNext = async () => (await isTrue(KEY)) || !(await isTrue(GREETED))

/** The login page of the professions, unless a link leads elsewhere. */
const isLoginNext = async () => ((await isTrue(KEY)) || (await getAllKeys()).length === 0) && !(await isStartedByLink())

let listener = (_login?: LoginSteps) => {}
let greeting = Promise.resolve()

/**
 * A device without users begins with a greeting, once, and the introduction, that of the professions with their login
 * page. They need next to nothing, so they stand long before the rest of the app: `App` draws them by itself until the
 * start screen has come to the same.
 */
export const firstLook = {
  /** Whether the last start ended there, or this is the first one. */
  isWanted: isForProfessions ? isLoginNext : isIntroductionNext,

  /** Whether it still begins with the greeting. */
  greets: async (): Promise<boolean> => !isForProfessions && !(await isTrue(GREETED)),

  greet(): Promise<void> {
    greeting = new Promise((resolve) => setTimeout(resolve, GREETING_MS))
    greeting.then(() => setItem(GREETED, 'true')).catch(() => {})
    return greeting
  },

  /** The start screen comes after it. */
  greeted: (): Promise<void> => greeting,

  /** Whether the next start may begin with it. */
  remember: (isWanted: boolean): Promise<void> => (isWanted ? setItem(KEY, 'true') : removeItem(KEY)),

  /** On a device that has lost its users. */
  skip: (): Promise<void> => setItem(GREETED, 'true'),

  /** The start screen takes over, and with `login` what has been done at the login page. */
  end: (login?: LoginSteps): void => listener(login),

  onEnd(then: typeof listener): void {
    listener = then
  },
}
