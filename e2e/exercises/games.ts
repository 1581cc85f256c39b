import type { Entries } from './Entry'

export const games: Entries = {}
