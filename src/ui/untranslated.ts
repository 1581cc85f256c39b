import { Platform } from 'react-native'

/**
 * The `ref` of whatever shows words that are to be learnt: a browser's translator leaves these as they are. Nothing else
 * may stand in it: users may want the rest of the app translated.
 */
export const untranslated = (element: unknown): void => {
  if (Platform.OS === 'web') (element as HTMLElement | null)?.setAttribute('translate', 'no')
}
