import { useImperativeHandle, useRef } from 'react'
import { ringShape } from './ringShape'
import type { SoundRingProps } from './SoundRing'

/** The browser moves the arc by itself, however busy the script is. */
export function SoundRing({ ref, size, lineWidth, color }: SoundRingProps) {
  const { length, circle, track } = ringShape(size, lineWidth)
  const arc = useRef<SVGCircleElement>(null)
  const motion = useRef<Animation>(null)

  useImperativeHandle(
    ref,
    () => ({
      fill(duration) {
        motion.current?.cancel()
        motion.current =
          arc.current?.animate(
            [
              { strokeDashoffset: length, strokeOpacity: 1 },
              { strokeDashoffset: 0, strokeOpacity: 1 },
            ],
            { duration, easing: 'ease', fill: 'forwards' },
          ) ?? null
      },
      hold: () => motion.current?.pause(),
      empty: () => motion.current?.cancel(),
    }),
    [length],
  )

  return (
    <svg aria-hidden width={size} height={size} style={{ display: 'block' }}>
      <circle {...circle} {...track} />
      <circle
        ref={arc}
        {...circle}
        stroke={color}
        strokeWidth={lineWidth}
        strokeLinecap="round"
        strokeOpacity={0}
        strokeDasharray={length}
        strokeDashoffset={length}
        transform={`rotate(-90 ${size / 2} ${size / 2})`}
      />
    </svg>
  )
}
