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
 * What a device without users shows first: a greeting, once, and the introduction; in the edition for professions, the
 * login page. `App` shows these long before the rest of the app is loaded, until the start screen has got as far.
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

  /** Resolves when the greeting is over: the start screen comes after it. */
  greeted: (): Promise<void> => greeting,

  /** Stores whether the next start may begin with it. */
  remember: (isWanted: boolean): Promise<void> => (isWanted ? setItem(KEY, 'true') : removeItem(KEY)),

  /** Leaves out the greeting on a device that has lost its users. */
  skip: (): Promise<void> => setItem(GREETED, 'true'),

  /** Lets the start screen take over; `login` gets what was typed and pressed at the login page. */
  end: (login?: LoginSteps): void => listener(login),

  onEnd(then: typeof listener): void {
    listener = then
  },
}
