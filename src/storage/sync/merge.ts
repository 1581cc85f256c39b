/** The rules by which the device's data and the cloud's are merged. The README of the storage explains the sync's terms. */

export type Fields = Readonly<Record<string, unknown>>

/**
 * Returns the merged value. `agreed` is the value that device and cloud both had after the last sync, `own` is the device's
 * now, and `cloud` the cloud's now. Each is `undefined` where there is none.
 */
export type Rule = (agreed: unknown, own: unknown, cloud: unknown) => unknown

/** A map's own entry: names from outside may be built-in ones, such as "constructor". */
export const at = (map: Fields, key: string) => (Object.hasOwn(map, key) ? map[key] : undefined)

export const isMap = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

export const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)

const isPrimitive = (value: unknown) => typeof value === 'string' || typeof value === 'boolean' || isNumber(value)

/**
 * Whether the cloud would store the same for both. It keeps no order of fields and nothing empty: `{ a: {}, b: null }` is
 * the same as `undefined`.
 */
export function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (isPrimitive(one) || isPrimitive(other)) return false
  const [map, otherMap] = [(one ?? {}) as Fields, (other ?? {}) as Fields]
  const names = new Set([...Object.keys(map), ...Object.keys(otherMap)])
  return [...names].every((name) => isSame(at(map, name), at(otherMap, name)))
}

/** A local change wins; otherwise the cloud's value does. */
export const latest: Rule = (agreed, own, cloud) => (isSame(agreed, own) ? cloud : own)

/** Merges a value that only one side has. If it was agreed, the other side has removed it. Otherwise, it is new. */
const keepIfNew = (agreed: unknown, value: unknown) => (agreed === undefined ? value : undefined)

/** For a number that only grows. Adds the local gain to the cloud's number: agreed 50, own 53 and cloud 60 become 63. */
export const gain: Rule = (agreed, own, cloud) => {
  if (own === undefined) return keepIfNew(agreed, cloud)
  const localGain = Number(own) - Number(agreed ?? 0)
  // The cloud never had the number, or has removed it. Only the local gain stays.
  if (cloud === undefined) return agreed === undefined || localGain > 0 ? localGain : undefined
  return Number(cloud) + Math.max(localGain, 0)
}

/** A `gain` that is never removed: if one side has no number, the other side's counts. */
export const total: Rule = (agreed, own, cloud) => {
  if (!isNumber(cloud)) return own
  return isNumber(own) ? gain(isNumber(agreed) ? agreed : 0, own, cloud) : cloud
}

/**
 * Applies the changes from `before` to `after` to another value, like a patch. Numbers change by the difference: if 53 has
 * become 60, a `target` of 50 becomes 57.
 */
export function applyChanges(target: unknown, before: unknown, after: unknown): unknown {
  if (isSame(before, after)) return target
  if (isNumber(after)) return after - (Number(before) || 0) + (Number(target) || 0)
  if (!isMap(after)) return after
  const [targetFields, fieldsBefore] = [target, before].map((part) => (isMap(part) ? part : {}))
  const names = [...new Set([...Object.keys(targetFields), ...Object.keys(after)])]
  return Object.fromEntries(
    names.map((name) => [name, applyChanges(at(targetFields, name), at(fieldsBefore, name), at(after, name))]),
  )
}

/** Returns the rule for a map whose entries are merged one by one, each by the rule that `ruleOf` returns for its key. */
export const entries =
  (ruleOf: (key: string) => Rule): Rule =>
  (agreed, own, cloud) => {
    if (!isMap(own)) return keepIfNew(agreed, cloud)
    if (!isMap(cloud)) return keepIfNew(agreed, own)
    const before = isMap(agreed) ? agreed : {}
    const merged: Record<string, unknown> = {}
    for (const key of new Set([...Object.keys(cloud), ...Object.keys(own)])) {
      const value = ruleOf(key)(at(before, key), at(own, key), at(cloud, key))
      if (value !== undefined) merged[key] = value
    }
    return merged
  }

/** Returns the rule for a map whose entries all follow `rule`. */
export const each = (rule: Rule): Rule => entries(() => rule)

/** Returns the rule for an object whose fields have `rules` of their own. Fields without one follow `latest`. */
export const fields = (rules: Readonly<Record<string, Rule>>): Rule =>
  entries((name) => (Object.hasOwn(rules, name) ? rules[name] : latest))

/** A goal that the user has reached. Newer versions of the app may store more fields. */
interface Goal {
  id: number | string
  /** Whether the user has been shown that it was reached. */
  executed: boolean
}

/** Returns each goal once, as the first list has it. But it is `executed` if any list says so. */
export const uniteGoals = (...lists: (readonly Goal[] | null | undefined)[]): Goal[] => {
  const united = new Map<string, Goal>()
  for (const goal of lists.flatMap((list) => list ?? [])) {
    const sameGoal = united.get(String(goal.id))
    united.set(String(goal.id), { ...(sameGoal ?? goal), executed: Boolean(sameGoal?.executed || goal.executed) })
  }
  return [...united.values()]
}

/** Goals that were reached stay so. */
export const goals: Rule = (_, own, cloud) => uniteGoals(cloud as Goal[], own as Goal[])
