import { useEffect, useRef, useState } from 'react'
import { AccessibilityInfo, Platform, type View } from 'react-native'

/** Moves the focus. Only in a browser does a screen reader follow the focus of the keys. */
function moveFocus(stop?: View | null) {
  if (Platform.OS === 'web') stop?.focus()
  else if (stop) AccessibilityInfo.sendAccessibilityEvent(stop, 'focus')
}

/**
 * For those who can't drag: a key or a screen reader picks a word up, is led to where it can go, and puts it down there.
 * Words and zones that belong together have the same id.
 */
export function useKeyboardDrag(words: readonly number[], zones: readonly number[], placed: readonly number[]) {
  const [held, setHeld] = useState<number>()
  const last = useRef(held)
  const stops = useRef({ words: new Map<number, View | null>(), zones: new Map<number, View | null>() }).current

  useEffect(() => {
    const before = last.current
    last.current = held
    if (before === held) return
    const focus = (kind: keyof typeof stops, ids: readonly (number | undefined)[]) =>
      moveFocus(stops[kind].get(ids.find((id) => id && !placed.includes(id)) ?? 0))
    if (held) focus('zones', zones)
    else focus('words', [before, ...words])
  }, [held, words, zones, placed, stops])

  return {
    held,
    /** Another press puts it back. */
    hold: (id: number) => setHeld(held === id ? undefined : id),
    letGo: () => setHeld(undefined),
    refOf: (kind: keyof typeof stops, id: number) => (stop: View | null) => void stops[kind].set(id, stop),
  }
}
