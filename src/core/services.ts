import type { ApplicationServices } from './ApplicationServices'

/** What the lower folders use of the higher ones. `src/app/` hands it in before anything else runs. */
export const services = {} as ApplicationServices

export function handIn(own: Partial<ApplicationServices>): void {
  Object.assign(services, own)
}
