import fs from 'node:fs'
import type { Claims } from '../accounts/Accounts'
import type { Path, Proposal } from '../database/Database'
import { Branch, getAt, type Tree } from '../database/Tree'
import { compileRule, type Scope } from './compileRule'
import { RuleData, RuleFailure } from './RuleData'
import type { Type } from './ruleTypes'

type Rule = (scope: Scope) => unknown

const GLOBALS: Record<string, Type> = { auth: 'any', now: 'number', root: 'data', data: 'data' }

/** The rules of one place, and below it those of its children; "$name" stands for every child without its own. */
class Place {
  readonly read?: Rule
  readonly write?: Rule
  readonly validate?: Rule
  readonly indexes: readonly string[]
  readonly children = new Map<string, Place>()
  readonly wildcard?: { name: string; place: Place }

  constructor(json: Record<string, unknown>, names: Record<string, Type>) {
    const rule = (key: string, more: Record<string, Type> = {}) =>
      json[key] === undefined ? undefined : compileRule(String(json[key]), { ...GLOBALS, ...names, ...more })
    this.read = rule('.read')
    this.write = rule('.write', { newData: 'data' })
    this.validate = rule('.validate', { newData: 'data' })
    this.indexes = [json['.indexOn'] ?? []].flat().map(String)
    for (const [key, child] of Object.entries(json)) {
      if (key.startsWith('.')) continue
      const place = new Place(
        child as Record<string, unknown>,
        key.startsWith('$') ? { ...names, [key]: 'string' } : names,
      )
      if (key.startsWith('$')) this.wildcard = { name: key, place }
      else this.children.set(key, place)
    }
  }
}

function hasWriters({ write, children, wildcard }: Place): boolean {
  return write !== undefined || [...children.values(), ...(wildcard ? [wildcard.place] : [])].some(hasWriters)
}

interface Step {
  place: Place
  path: Path
  names: Scope
}

function next({ place, path, names }: Step, key: string): Step | null {
  const named = place.children.get(key)
  if (named) return { place: named, path: [...path, key], names }
  if (!place.wildcard) return null
  return { place: place.wildcard.place, path: [...path, key], names: { ...names, [place.wildcard.name]: key } }
}

/** Who may read and write what: the file that a real project takes, too. */
export class Rules {
  private readonly top: Place

  constructor(file: string) {
    this.top = new Place(JSON.parse(fs.readFileSync(file, 'utf8')).rules, {})
  }

  mayRead(claims: Claims | null, path: Path, root: Tree): boolean {
    const scope = this.scope(claims, Date.now(), root)
    return this.stepsTo(path).some(({ place, path, names }) =>
      holds(place.read, { ...scope, ...names, data: new RuleData(root, path) }),
    )
  }

  mayWrite(claims: Claims | null, { before, after, changes, now }: Proposal): boolean {
    const scope = this.scope(claims, now, before)
    const scopeAt = ({ path, names }: Step) => ({
      ...scope,
      ...names,
      data: new RuleData(before, path),
      newData: new RuleData(after, path),
    })
    const isValid = (step: Step) =>
      !step.place.validate || getAt(after, step.path) === null || holds(step.place.validate, scopeAt(step))
    const areAllValid = (step: Step, value: Tree): boolean =>
      !(value instanceof Branch) ||
      (step.place.children.size === 0 && !step.place.wildcard) ||
      [...value.children].every(([key, child]) => {
        const below = next(step, key)
        return !below || (isValid(below) && areAllValid(below, child))
      })

    return changes.every(({ path, value }) => {
      const steps = this.stepsTo(path)
      const last = steps[steps.length - 1]
      return (
        steps.some((step) => holds(step.place.write, scopeAt(step))) &&
        steps.every(isValid) &&
        (last.path.length < path.length || areAllValid(last, value))
      )
    })
  }

  /** Whether anybody may write this part of the database, or something in it. */
  isWritten(key: string): boolean {
    const place = this.top.children.get(key)
    return place !== undefined && hasWriters(place)
  }

  isIndexed(path: Path, index: string): boolean {
    if (index === '.key' || index === '.priority') return true
    const steps = this.stepsTo(path)
    const last = steps[steps.length - 1]
    return last.path.length === path.length && last.place.indexes.includes(index)
  }

  private scope(claims: Claims | null, now: number, root: Tree): Scope {
    const auth = claims && { uid: claims.sub, provider: claims.firebase.sign_in_provider, token: claims }
    return { auth, now, root: new RuleData(root, []) }
  }

  /** The rules on the way to a path, as far as there are any. */
  private stepsTo(path: Path): Step[] {
    const steps: Step[] = [{ place: this.top, path: [], names: {} }]
    for (const key of path) {
      const step = next(steps[steps.length - 1], key)
      if (!step) break
      steps.push(step)
    }
    return steps
  }
}

function holds(rule: Rule | undefined, scope: Scope): boolean {
  try {
    return rule?.(scope) === true
  } catch (error) {
    if (error instanceof RuleFailure) return false
    throw error
  }
}
