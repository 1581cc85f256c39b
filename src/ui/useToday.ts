import { useEffect, useState } from 'react'
import { onComeToFront } from '#/platform/device'

const today = () => new Date().toDateString()

/** The day as the learner has it. An app that was left open looks again when it comes to the front. */
export function useToday(): string {
  const [day, setDay] = useState(today)
  useEffect(() => onComeToFront(() => setDay(today)), [])
  return day
}
