import type { Entries } from './Entry'

export const choice: Entries = {}
