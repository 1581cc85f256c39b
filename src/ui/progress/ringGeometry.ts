export interface RingProps {
  size: number
  lineWidth: number
  /** In percent. */
  fill: number
  color?: string
  trackColor: string
  /** Half of `lineWidth`, unless given. */
  trackWidth?: number
  /** How much of the circle the track takes, in degrees. A part leaves its gap at the bottom. */
  sweep?: number
}

const PADDING = 1

export function ringGeometry({ size, lineWidth, sweep = 360 }: RingProps) {
  const radius = (size - lineWidth) / 2 - PADDING
  const around = 2 * Math.PI * radius
  return {
    center: size / 2,
    radius,
    /** Of the track. */
    length: (around * sweep) / 360,
    around,
    /** Where the track begins, in degrees from the right. */
    start: sweep < 360 ? -90 - sweep / 2 : -90,
  }
}
