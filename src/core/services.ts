import type { ApplicationServices } from './ApplicationServices'

/**
 * What the lower folders use of the higher ones. `src/app/store.ts` hands it in. It is empty in what runs before, such as
 * the greeting, and in the dictionary for other apps.
 */
export const services = {} as ApplicationServices

export function handIn(own: Partial<ApplicationServices>): void {
  Object.assign(services, own)
}
