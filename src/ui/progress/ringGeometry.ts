export interface RingProps {
  size: number
  lineWidth: number
  /** In percent. */
  fill: number
  color?: string
  trackColor: string
}

const PADDING = 1

export function ringGeometry({ size, lineWidth }: RingProps) {
  const radius = (size - lineWidth) / 2 - PADDING
  return { center: size / 2, radius, length: 2 * Math.PI * radius }
}
