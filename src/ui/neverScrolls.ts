import { Platform } from 'react-native'

/**
 * A browser scrolls to what is focused or pressed, also in places that only cut off. There, what they show would stay
 * askew, and a press on a popup that still comes in would get past its `PressShield`. Older browsers go on scrolling.
 */
export const neverScrolls =
  Platform.OS === 'web' && !!globalThis.CSS?.supports('overflow', 'clip') && ({ overflow: 'clip' } as object)
