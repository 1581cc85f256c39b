import { useEffect, useState } from 'react'
import { type RingProps, ringGeometry } from './ringGeometry'

export function ProgressRing(props: RingProps) {
  const { size, lineWidth, fill, color, trackColor, trackWidth = lineWidth / 2, sweep = 360 } = props
  const { center, radius, length, around, start } = ringGeometry(props)
  const [shown, setShown] = useState(0)

  useEffect(() => {
    // The arc needs a first frame at its old length to grow from.
    const frame = requestAnimationFrame(() => setShown(fill))
    return () => cancelAnimationFrame(frame)
  }, [fill])

  const transform = `rotate(${start} ${center} ${center})`
  const circle = { cx: center, cy: center, r: radius, fill: 'none', transform }
  return (
    <svg aria-hidden width={size} height={size} style={{ display: 'block' }}>
      <circle
        {...circle}
        stroke={trackColor}
        strokeWidth={trackWidth}
        strokeLinecap="round"
        strokeDasharray={sweep < 360 ? `${length} ${around}` : undefined}
      />
      <circle
        {...circle}
        stroke={color}
        strokeWidth={lineWidth}
        strokeLinecap={fill > 0 ? 'round' : 'butt'}
        strokeDasharray={`${length} ${around}`}
        strokeDashoffset={length * (1 - shown / 100)}
        style={{ transition: 'stroke-dashoffset 1s ease-in-out' }}
      />
    </svg>
  )
}
