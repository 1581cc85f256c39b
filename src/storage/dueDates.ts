import { AppConfig } from '#/core/AppConfig'

const LONGEST_WAIT = Math.max(...AppConfig.SUCCESS_WAITING_TIME)

/** No word waits that long: the device's clock was ahead when this was stored. */
export const isImpossible = (dueDate: number, now: number): boolean => dueDate > now + LONGEST_WAIT

export const isDue = (dueDate: number, now: number): boolean => dueDate < now || isImpossible(dueDate, now)
