import type { ApplicationStore } from '#/core/ApplicationStore'

/** A store for `StoreContext`, with what a test's components read of it. Its values may be doubles. */
export const testStore = (parts: { [Name in keyof ApplicationStore]?: unknown } = {}) =>
  ({
    subscribe: () => () => {},
    colorPrimary: '#000',
    isConnected: true,
    logger: { logWarning: jest.fn(), logEvent: jest.fn() },
    ...parts,
  }) as unknown as ApplicationStore
