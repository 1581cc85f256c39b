import { AppConfig } from '#/core/AppConfig'

/** With a day more, as the clocks of a learner's devices may differ a little. */
const LONGEST_WAIT = Math.max(...AppConfig.SUCCESS_WAITING_TIME) + 86_400_000

/** No word waits that long: the device's clock was ahead when this was stored. */
export const isImpossible = (dueDate: number, now: number): boolean => dueDate > now + LONGEST_WAIT

export const isDue = (dueDate: number, now: number): boolean => dueDate < now || isImpossible(dueDate, now)
