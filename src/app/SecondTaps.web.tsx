import type { ReactNode } from 'react'
import { isLeftOver } from '#/ui/secondTap'

/** The browser counts the clicks of a mouse itself. A click by a key has no position, and `detail` 0. */
const mayBeSecond = ({ detail, pointerType }: PointerEvent) => (pointerType === 'mouse' ? detail > 1 : detail > 0)

function stopSecond(event: PointerEvent) {
  const { pageX, pageY, timeStamp, detail, pointerType } = event
  // For a double click, the browser has applied the system's setting of the longest pause.
  const longestPause = pointerType === 'mouse' && detail === 2 ? Number.POSITIVE_INFINITY : undefined
  if (!isLeftOver(pageX, pageY, timeStamp, longestPause, timeStamp) || !mayBeSecond(event)) return
  event.stopPropagation()
  event.preventDefault()
}

document.addEventListener('click', (event) => stopSecond(event as PointerEvent), true)

export const SecondTaps = ({ children }: { children: ReactNode }) => children
