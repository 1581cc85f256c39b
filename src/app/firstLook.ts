import { getItem, removeItem, setItem } from '#/platform/keyValueStore'

const KEY = 'firstLook'

let listener = () => {}

/**
 * A device on which nobody learns yet begins with the introduction. It needs next to nothing, so it stands long before
 * the rest of the app: `App` draws it by itself until the start screen has come to the same.
 */
export const firstLook = {
  /** Whether the last start ended there, and nobody went on. */
  isIntroduction: async () =>
    (await Promise.all([getItem(KEY), getItem('welcomeScreenShown')])).every((value) => value === 'true'),

  /** Whether the next start may begin with it. */
  remember: (isIntroduction: boolean): Promise<void> => (isIntroduction ? setItem(KEY, 'true') : removeItem(KEY)),

  /** The start screen takes over. */
  end: (): void => listener(),

  onEnd(then: () => void): void {
    listener = then
  },
}
