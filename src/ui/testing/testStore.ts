import type { ApplicationStore } from '#/core/ApplicationStore'

/** A store for `StoreContext`, with what a test's components read of it. */
export const testStore = (parts: object) => ({ addReader: () => () => {}, ...parts }) as unknown as ApplicationStore
