import type { ReactNode } from 'react'
import { isLeftOver } from '#/ui/secondTap'

/** The browser counts the clicks of a mouse itself. Those of keys come without a place, and count as none. */
const mayBeSecond = ({ detail, pointerType }: PointerEvent) => (pointerType === 'mouse' ? detail > 1 : detail > 0)

function stopSecond(event: PointerEvent) {
  const { pageX, pageY, timeStamp, detail, pointerType } = event
  // How slow a double click may be is a setting of the learner's system, which the browser has gone by.
  const longestPause = pointerType === 'mouse' && detail === 2 ? Number.POSITIVE_INFINITY : undefined
  if (!isLeftOver(pageX, pageY, timeStamp, longestPause, timeStamp) || !mayBeSecond(event)) return
  event.stopPropagation()
  event.preventDefault()
}

document.addEventListener('click', (event) => stopSecond(event as PointerEvent), true)

export const SecondTaps = ({ children }: { children: ReactNode }) => children
