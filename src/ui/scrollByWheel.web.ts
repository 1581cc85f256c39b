// The wheel of a mouse only goes up and down. Rows that go sideways would be out of its reach: it moves them first, and what
// lies around them once they are at their end.

const isScrolled = (overflow: string) => overflow === 'auto' || overflow === 'scroll'

/** Whether there is more to scroll to than a rounded pixel. */
const canMove = ({ scrollTop, clientHeight, scrollHeight }: Element, way: number) =>
  way < 0 ? scrollTop > 1 : scrollTop + clientHeight < scrollHeight - 1

function turn(event: WheelEvent) {
  const { deltaX, deltaY, ctrlKey, shiftKey } = event
  // With the Control key it zooms, with Shift it goes sideways by itself. A scroll under way can't be cancelled.
  if (!event.cancelable || !deltaY || deltaX || ctrlKey || shiftKey) return
  for (let element = event.target as Element | null; element; element = element.parentElement) {
    const { overflowX, overflowY, direction } = getComputedStyle(element)
    if (isScrolled(overflowY) && canMove(element, deltaY)) return
    if (!isScrolled(overflowX)) continue
    const { scrollLeft } = element
    element.scrollBy(direction === 'rtl' ? -deltaY : deltaY, 0)
    if (element.scrollLeft !== scrollLeft) return event.preventDefault()
  }
}

document.addEventListener('wheel', turn, { passive: false })
