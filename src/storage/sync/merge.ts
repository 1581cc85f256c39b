/**
 * How the device's data and the cloud's become one. Each rule gets what both had when they last agreed, what the device
 * has now, and what the cloud has now; `undefined` stands for nothing. Rules change none of the three.
 */
export type Rule = (agreed: unknown, own: unknown, cloud: unknown) => unknown
export type Fields = Readonly<Record<string, unknown>>

/** A map's own entry: names from outside may be built-in ones, such as "constructor". */
export const at = (map: Fields, key: string) => (Object.hasOwn(map, key) ? map[key] : undefined)

export const isMap = (value: unknown): value is Fields =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const isValue = (part: unknown) => typeof part === 'string' || typeof part === 'boolean' || isNumber(part)

/**
 * Whether the cloud would keep the same of both: it has no order of fields, and nothing that is missing or empty. There are
 * thousands of days, so an object isn't compared with itself.
 */
export function isSame(one: unknown, other: unknown): boolean {
  if (one === other) return true
  if (isValue(one) || isValue(other)) return false
  const [parts, others] = [(one ?? {}) as Fields, (other ?? {}) as Fields]
  const names = new Set([...Object.keys(parts), ...Object.keys(others)])
  return [...names].every((name) => isSame(at(parts, name), at(others, name)))
}

/** A local change wins; otherwise the cloud's value does. */
export const latest: Rule = (agreed, own, cloud) => (isSame(agreed, own) ? cloud : own)

/** A number that only grows: the local gain is added to what the cloud has. */
export const gain: Rule = (agreed, own, cloud) => {
  if (own === undefined) return agreed === undefined ? cloud : undefined
  const earned = Number(own) - Number(agreed ?? 0)
  if (cloud === undefined) return agreed === undefined || earned > 0 ? earned : undefined
  return Number(cloud) + Math.max(earned, 0)
}

export const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)

/** A gain in a record that can't do without it: whichever side has no number takes the other one's. */
export const total: Rule = (agreed, own, cloud) => {
  if (!isNumber(cloud)) return own
  return isNumber(own) ? gain(isNumber(agreed) ? agreed : 0, own, cloud) : cloud
}

/** Applies the changes from `before` to `after` to what was agreed. To a number, it adds the difference. */
export function withChanges(agreed: unknown, before: unknown, after: unknown): unknown {
  if (isSame(before, after)) return agreed
  if (isNumber(after)) return after - (Number(before) || 0) + (Number(agreed) || 0)
  if (!isMap(after)) return after
  const [agreedFields, fieldsBefore] = [agreed, before].map((part) => (isMap(part) ? part : {}))
  const names = [...new Set([...Object.keys(agreedFields), ...Object.keys(after)])]
  return Object.fromEntries(
    names.map((name) => [name, withChanges(at(agreedFields, name), at(fieldsBefore, name), at(after, name))]),
  )
}

/** A map in which every entry follows its rule. What was added or removed stays so. */
export const entries =
  (ruleOf: (key: string) => Rule): Rule =>
  (agreed, own, cloud) => {
    if (!isMap(own)) return agreed === undefined ? cloud : undefined
    if (!isMap(cloud)) return agreed === undefined ? own : undefined
    const before = isMap(agreed) ? agreed : {}
    const merged: Record<string, unknown> = {}
    for (const key of new Set([...Object.keys(cloud), ...Object.keys(own)])) {
      const value = ruleOf(key)(at(before, key), at(own, key), at(cloud, key))
      if (value !== undefined) merged[key] = value
    }
    return merged
  }

export const each = (rule: Rule): Rule => entries(() => rule)

/** A record whose fields follow the given rules; of the others, the latest change counts. */
export const fields = (rules: Readonly<Record<string, Rule>>): Rule =>
  entries((name) => (Object.hasOwn(rules, name) ? rules[name] : latest))

/** Newer versions of the app may note more. */
interface Goal {
  id: number | string
  executed: boolean
}

/** Lists each goal once. It was shown (`executed`) if any list says so; its other fields are those of the first list. */
export const uniteGoals = (...lists: (readonly Goal[] | null | undefined)[]): Goal[] => {
  const united = new Map<string, Goal>()
  for (const goal of lists.flatMap((list) => list ?? [])) {
    const sameGoal = united.get(String(goal.id))
    united.set(String(goal.id), { ...(sameGoal ?? goal), executed: Boolean(sameGoal?.executed || goal.executed) })
  }
  return [...united.values()]
}

export const goals: Rule = (_, own, cloud) => uniteGoals(cloud as Goal[], own as Goal[])
