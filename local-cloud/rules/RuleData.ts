import { Branch, getAt, type Tree } from '../database/Tree'

/** Ends the evaluation: a rule that can't be worked out doesn't hold. */
export class RuleFailure extends Error {}

/** What rules see of the database as `root`, `data` and `newData`. */
export class RuleData {
  private found?: Tree

  constructor(
    private readonly root: Tree,
    private readonly path: readonly string[],
  ) {}

  private get tree(): Tree {
    if (this.found === undefined) this.found = getAt(this.root, this.path)
    return this.found
  }

  exists(): boolean {
    return this.tree !== null
  }

  /** Records count as something that equals nothing else. */
  val(): unknown {
    return this.tree instanceof Branch ? {} : this.tree
  }

  child(path: unknown): RuleData {
    if (typeof path !== 'string') throw new RuleFailure('child() takes a path')
    // An empty path finds nothing: not the list itself.
    if (path === '') return new RuleData(null, [])
    return new RuleData(this.root, [...this.path, ...path.split('/').filter((key) => key !== '')])
  }

  parent(): RuleData {
    if (this.path.length === 0) throw new RuleFailure('The root has no parent')
    return new RuleData(this.root, this.path.slice(0, -1))
  }

  hasChild(path: unknown): boolean {
    return this.child(path).exists()
  }

  hasChildren(names?: unknown): boolean {
    if (names === undefined) return this.tree instanceof Branch
    if (!Array.isArray(names) || names.length === 0) throw new RuleFailure('hasChildren() takes a list of names')
    return names.every((name) => this.hasChild(name))
  }

  isNumber(): boolean {
    return typeof this.tree === 'number'
  }

  isString(): boolean {
    return typeof this.tree === 'string'
  }

  isBoolean(): boolean {
    return typeof this.tree === 'boolean'
  }
}
