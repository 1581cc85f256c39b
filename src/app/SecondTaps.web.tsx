import type { ReactNode } from 'react'
import { isLeftOver } from '#/ui/secondTap'

/** The browser counts the clicks of a mouse itself. Those of keys come without a place, and count as none. */
const mayBeSecond = ({ detail, pointerType }: PointerEvent) => (pointerType === 'mouse' ? detail > 1 : detail > 0)

function stopSecond(event: PointerEvent) {
  if (!isLeftOver(event.pageX, event.pageY, event.timeStamp) || !mayBeSecond(event)) return
  event.stopPropagation()
  event.preventDefault()
}

document.addEventListener('click', (event) => stopSecond(event as PointerEvent), true)

export const SecondTaps = ({ children }: { children: ReactNode }) => children
