import { test as nodeTest } from 'node:test'

/** One that hangs ends after ten minutes, so that its browser and its cloud are closed. */
export const test = (name: string, run: () => Promise<void>) => nodeTest(name, { timeout: 600_000 }, run)
