export interface TimeFieldProps {
  /** Only its hour and minute are shown. */
  value: Date
  onChange: (value: Date) => void
  label: string
}

/** 7:05, 18:30. */
export const showTime = (time: Date): string => `${time.getHours()}:${String(time.getMinutes()).padStart(2, '0')}`
