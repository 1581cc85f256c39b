import { useEffect, useState } from 'react'
import { type RingProps, ringGeometry } from './ringGeometry'

export function ProgressRing(props: RingProps) {
  const { size, lineWidth, fill, color, trackColor } = props
  const { center, radius, length } = ringGeometry(props)
  const [shown, setShown] = useState(0)

  useEffect(() => {
    // The arc needs a first frame at its old length to grow from.
    const frame = requestAnimationFrame(() => setShown(fill))
    return () => cancelAnimationFrame(frame)
  }, [fill])

  const circle = { cx: center, cy: center, r: radius, fill: 'none' }
  return (
    <svg aria-hidden width={size} height={size} style={{ display: 'block' }}>
      <circle {...circle} stroke={trackColor} strokeWidth={lineWidth / 2} />
      <circle
        {...circle}
        stroke={color}
        strokeWidth={lineWidth}
        strokeLinecap={fill > 0 ? 'round' : 'butt'}
        strokeDasharray={length}
        strokeDashoffset={length * (1 - shown / 100)}
        transform={`rotate(-90 ${center} ${center})`}
        style={{ transition: 'stroke-dashoffset 1s ease-in-out' }}
      />
    </svg>
  )
}
