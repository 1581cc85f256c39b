import type { ApplicationServices } from './ApplicationServices'

/** This module runs with the start of the app. */
export const appStart = new Date()

/** What the lower folders use of the higher ones. `src/app/` hands it in before anything else runs. */
export const services = {} as ApplicationServices

export function handIn(own: Partial<ApplicationServices>): void {
  Object.assign(services, own)
}
