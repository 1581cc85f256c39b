import { useRef } from 'react'

/** Counts how often this value was replaced: as a key, it gives each opening of a screen that stays a state of its own. */
export function useOpening(parameters: unknown): number {
  const latest = useRef({ parameters, number: 0 })
  if (latest.current.parameters !== parameters) latest.current = { parameters, number: latest.current.number + 1 }
  return latest.current.number
}
