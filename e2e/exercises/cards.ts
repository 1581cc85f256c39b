import type { Entries } from './Entry'

export const cards: Entries = {}
