import type { ApplicationServices } from './ApplicationServices'

/** This module runs with the start of the app. */
const start = new Date()
/** What the clock showed then, in hours and minutes. */
export const startClock = [start.getHours(), start.getMinutes()] as const

/** What the lower folders use of the higher ones. `src/app/` hands it in before anything else runs. */
export const services = {} as ApplicationServices

export function handIn(own: Partial<ApplicationServices>): void {
  Object.assign(services, own)
}
