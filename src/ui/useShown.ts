import { useNavigation } from '@react-navigation/native'
import { type EffectCallback, useEffect, useReducer } from 'react'
import { onComeToFront } from '#/platform/device'

/**
 * Runs `work` each time the screen is shown: when it opens, when the learner comes back to it from another screen, a popup
 * or another tab, and when the app returns to the foreground with it; also when a key changes. The component is rendered
 * again then, with all that the time has changed. Returns the number of the showing, a key for `useLoaded`.
 */
export function useShown(work: EffectCallback = () => {}, keys: readonly unknown[] = []): number {
  const navigation = useNavigation()
  const [showing, showAgain] = useReducer((count: number) => count + 1, 0)
  useEffect(() => {
    let isShown = navigation.isFocused()
    const stops = [
      navigation.addListener('blur', () => {
        isShown = false
      }),
      // Also called for a screen that has just opened.
      navigation.addListener('focus', () => {
        if (!isShown) showAgain()
        isShown = true
      }),
      onComeToFront(() => isShown && showAgain()),
    ]
    return () => {
      for (const stop of stops) stop()
    }
  }, [navigation])
  // biome-ignore lint/correctness/useExhaustiveDependencies: the keys say when
  useEffect(work, [showing, ...keys])
  return showing
}
