import { useRef } from 'react'

/** Counts how often this value was replaced. As a `key`, it gives a mounted screen a new state each time it opens. */
export function useOpening(parameters: unknown): number {
  const latest = useRef({ parameters, number: 0 })
  if (latest.current.parameters !== parameters) latest.current = { parameters, number: latest.current.number + 1 }
  return latest.current.number
}
