import { isDeepStrictEqual } from 'node:util'
import { fromJson, toJson } from '../local-cloud/database/Tree'

/** As the database returns it: without anything empty, and with lists as records. */
const stored = (value: unknown) => toJson(fromJson(value ?? null, 0))

export const isSame = (one: unknown, other: unknown) => isDeepStrictEqual(stored(one), stored(other))
