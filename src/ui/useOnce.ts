import { type EffectCallback, useEffect, useEffectEvent } from 'react'

/** For what a component does when it comes onto the screen, with what it was given then. */
export function useOnce(effect: EffectCallback): void {
  const run = useEffectEvent(effect)
  useEffect(() => run(), [])
}
