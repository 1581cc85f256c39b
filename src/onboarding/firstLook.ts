import { AppConfig } from '#/core/AppConfig'
import { getItem, removeItem, setItem } from '#/platform/keyValueStore'
import { isStartedByLink } from '#/platform/startLink'
import type { LoginSteps } from './professions/LoginForm'

const KEY = 'firstLook'

const isTrue = async (key: string) => (await getItem(key)) === 'true'

/** The introduction comes after the greeting, the login page of the professions unless a link leads elsewhere. */
const isNext = async () =>
  AppConfig.FORK === AppConfig.FORKS.QUORVO ? isTrue('welcomeScreenShown') : !(await isStartedByLink())

let listener = (_login?: LoginSteps) => {}

/**
 * A device on which nobody learns yet begins with the introduction, that of the professions with their login page. Both
 * need next to nothing, so they stand long before the rest of the app: `App` draws them by itself until the start screen
 * has come to the same.
 */
export const firstLook = {
  /** Whether the last start ended there, and nobody went on. */
  isWanted: async (): Promise<boolean> => (await Promise.all([isTrue(KEY), isNext()])).every(Boolean),

  /** Whether the next start may begin with it. */
  remember: (isWanted: boolean): Promise<void> => (isWanted ? setItem(KEY, 'true') : removeItem(KEY)),

  /** The start screen takes over, and with `login` what has been done at the login page. */
  end: (login?: LoginSteps): void => listener(login),

  onEnd(then: typeof listener): void {
    listener = then
  },
}
