import { type EffectCallback, useEffect } from 'react'

/** For what a component does when it comes onto the screen, with what it was given then. */
export function useOnce(effect: EffectCallback): void {
  // biome-ignore lint/correctness/useExhaustiveDependencies: that is its purpose
  useEffect(effect, [])
}
