import { useEffect, useState } from 'react'
import { t } from '#/texts/texts'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** Days and begun hours. */
export function formatDuration(ms: number): string {
  const hours = Math.ceil((ms % DAY) / HOUR)
  const days = Math.floor(ms / DAY) + (hours === 24 ? 1 : 0)
  const texts = [days > 0 && t('GLOBAL__X_DAYS', { time: days }), t('GLOBAL__X_HOURS', { time: hours % 24 })]
  return texts.filter(Boolean).join(' ')
}

/** The time to the start of a challenge, or else to its end; nothing once it is over. */
export function useCountdown(startTime = 0, endTime = 0) {
  const [now, setNow] = useState(Date.now)
  const isOver = now >= endTime
  useEffect(() => {
    if (isOver) return
    const timer = setInterval(() => setNow(Date.now()), MINUTE)
    return () => clearInterval(timer)
  }, [isOver])
  if (isOver) return undefined
  return now < startTime ? { toStart: startTime - now } : { toEnd: endTime - now }
}
