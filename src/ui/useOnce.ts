import { type EffectCallback, useEffect, useEffectEvent } from 'react'

/** Runs an effect once, when the component is mounted. */
export function useOnce(effect: EffectCallback): void {
  const run = useEffectEvent(effect)
  useEffect(() => run(), [])
}
