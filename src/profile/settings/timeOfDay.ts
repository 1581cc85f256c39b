export interface TimeFieldProps {
  /** Only its hour and minute are shown. */
  value: Date
  onChange: (value: Date) => void
  label: string
}

/** 7:05, 18:30. */
export const showTime = (time: Date): string => `${time.getHours()}:${String(time.getMinutes()).padStart(2, '0')}`

export function atTime(hours: number, minutes: number): Date {
  const time = new Date()
  time.setHours(hours, minutes, 0, 0)
  return time
}
