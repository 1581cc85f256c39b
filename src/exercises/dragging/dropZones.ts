import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'

export interface Point {
  x: number
  y: number
}

interface Rectangle {
  top: number
  left: number
  width: number
  height: number
}

const { SafeAreaWithHeader, topAreaHeight } = ScreenMetrics
const { HORIZONTAL_PADDING, PADDING_MEDIUM } = StyleConstants
const { vw, vh } = SafeAreaWithHeader

/** Two rows of two; the gaps are to the sides of a zone and beneath it. */
export const ZONE = { width: Math.floor(43 * vw), height: Math.floor(22 * vh), sideGap: vw, gap: vh }
/** From the card's edge. */
export const ZONES_TOP = PADDING_MEDIUM

const slots = [0, 1, 2, 3]
const place = (slot: number) => ({ row: Math.floor(slot / 2), column: slot % 2 })

const drawn: Rectangle[] = slots.map(place).map(({ row, column }) => ({
  top: topAreaHeight + HORIZONTAL_PADDING + ZONES_TOP + row * (ZONE.height + ZONE.gap),
  left: 50 * vw + (column ? ZONE.sideGap : -ZONE.sideGap - ZONE.width),
  width: ZONE.width,
  height: ZONE.height,
}))
const around: Rectangle[] = slots.map(place).map(({ row, column }) => ({
  top: (12 + 28 * row) * vh,
  left: (5 + 46 * column) * vw,
  width: 44 * vw,
  height: 25 * vh,
}))

/** An edge lies outside. */
export const isInside = ({ x, y }: Point, { top, left, width, height }: Rectangle) =>
  x > left && x < left + width && y > top && y < top + height

/**
 * Which of the four zones a place on the screen belongs to, or -1. A zone takes what is dropped on it, and a little
 * around it, as fingers hide what they hold.
 */
export function zoneAt(point: Point, isRightToLeft: boolean): number {
  const holds = (rectangle: Rectangle) => isInside(point, rectangle)
  const slot = drawn.some(holds) ? drawn.findIndex(holds) : around.findIndex(holds)
  // Rows are laid out from the right, so the two zones of each change places.
  return isRightToLeft && slot >= 0 ? slot ^ 1 : slot
}
