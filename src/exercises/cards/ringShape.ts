import { StyleConstants } from '#/ui/StyleConstants'

/** Drawn pixels are whole: what reaches the edge of a fractional size is cut off. */
const PADDING = 1

/** What the two circles of a ring have in common, and how long they are. */
export function ringShape(size: number, lineWidth: number) {
  const radius = (size - lineWidth) / 2 - PADDING
  return {
    length: 2 * Math.PI * radius,
    circle: { cx: size / 2, cy: size / 2, r: radius, fill: 'none' },
    track: { stroke: StyleConstants.COLORS.LIGHT_GREY_2, strokeWidth: Math.min(5, lineWidth) },
  }
}
