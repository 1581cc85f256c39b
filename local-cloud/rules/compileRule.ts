import { RuleData, RuleFailure } from './RuleData'

export type Scope = Readonly<Record<string, unknown>>
type Term = (scope: Scope) => unknown

const TOKENS =
  /\s*(?:(?<number>\d+(?:\.\d+)?)|(?<text>'(?:[^'\\]|\\.)*'|"(?:[^"\\]|\\.)*")|(?<name>[$A-Za-z_][\w$]*)|(?<sign>===|!==|==|!=|<=|>=|&&|\|\||[-+*/%<>!?:.,()[\]]))/y

/** A regular expression may only stand as an argument; elsewhere "/" divides. */
const PATTERN = /\s*\/((?:[^/\\]|\\.)+)\/(i?)/y

const DATA_METHODS = [
  'val',
  'exists',
  'child',
  'parent',
  'hasChild',
  'hasChildren',
  'isNumber',
  'isString',
  'isBoolean',
]

const TEXT_METHODS: Record<string, (text: string, ...args: never[]) => unknown> = {
  contains: (text, part: string) => text.includes(part),
  beginsWith: (text, start: string) => text.startsWith(start),
  endsWith: (text, end: string) => text.endsWith(end),
  replace: (text, part: string, by: string) => text.replaceAll(part, by),
  toLowerCase: (text) => text.toLowerCase(),
  toUpperCase: (text) => text.toUpperCase(),
  matches: (text, pattern: RegExp) => pattern.test(text),
}

const LEVELS = [['||'], ['&&'], ['==', '===', '!=', '!=='], ['<', '<=', '>', '>='], ['+', '-'], ['*', '/', '%']]

const truth = (value: unknown): boolean => {
  if (typeof value !== 'boolean') throw new RuleFailure('Neither true nor false')
  return value
}

const number = (value: unknown): number => {
  if (typeof value !== 'number') throw new RuleFailure('Not a number')
  return value
}

const OPERATORS: Record<string, (left: unknown, right: Term, scope: Scope) => unknown> = {
  '||': (left, right, scope) => truth(left) || truth(right(scope)),
  '&&': (left, right, scope) => truth(left) && truth(right(scope)),
  '===': (left, right, scope) => left === right(scope),
  '!==': (left, right, scope) => left !== right(scope),
  '<': (left, right, scope) => compare(left, right(scope)) < 0,
  '<=': (left, right, scope) => compare(left, right(scope)) <= 0,
  '>': (left, right, scope) => compare(left, right(scope)) > 0,
  '>=': (left, right, scope) => compare(left, right(scope)) >= 0,
  '+': (left, right, scope) => add(left, right(scope)),
  '-': (left, right, scope) => number(left) - number(right(scope)),
  '*': (left, right, scope) => number(left) * number(right(scope)),
  '/': (left, right, scope) => number(left) / number(right(scope)),
  '%': (left, right, scope) => number(left) % number(right(scope)),
}
OPERATORS['=='] = OPERATORS['===']
OPERATORS['!='] = OPERATORS['!==']

function compare(left: unknown, right: unknown): number {
  if (typeof left === 'string' && typeof right === 'string') return left < right ? -1 : Number(left > right)
  return number(left) - number(right)
}

function add(left: unknown, right: unknown): string | number {
  if (typeof left === 'string' || typeof right === 'string') {
    if (left === null || right === null) throw new RuleFailure('Nothing to add')
    return `${left}${right}`
  }
  return number(left) + number(right)
}

function call(target: unknown, method: string, args: unknown[]): unknown {
  if (target instanceof RuleData && DATA_METHODS.includes(method)) {
    return (target[method as keyof RuleData] as (...given: unknown[]) => unknown)(...args)
  }
  if (typeof target === 'string' && Object.hasOwn(TEXT_METHODS, method)) {
    return TEXT_METHODS[method](target, ...(args as never[]))
  }
  throw new RuleFailure(`Nothing that knows ${method}()`)
}

function property(target: unknown, name: string): unknown {
  if (typeof target === 'string' && name === 'length') return target.length
  if (typeof target !== 'object' || target === null || target instanceof RuleData) throw new RuleFailure(`No ${name}`)
  return Object.hasOwn(target, name) ? (target as Record<string, unknown>)[name] : null
}

/** Reads an expression of the database's rule language. Nothing of it is ever run as JavaScript. */
export function compileRule(source: string, names: readonly string[]): Term {
  let position = 0
  let token = { kind: 'end', value: '' }

  const isNext = (sign: string) => token.kind === 'sign' && token.value === sign

  const fail = (message: string) => new Error(`${message} at ${position} in the rule: ${source}`)

  function advance(): void {
    TOKENS.lastIndex = position
    const match = TOKENS.exec(source)
    if (!match) {
      if (source.slice(position).trim() !== '') throw fail('Unexpected sign')
      token = { kind: 'end', value: '' }
      return
    }
    position = TOKENS.lastIndex
    const [kind, value] = Object.entries(match.groups ?? {}).find(([, found]) => found !== undefined) ?? ['end', '']
    token = { kind, value: value ?? '' }
  }

  function accept(sign: string): boolean {
    if (!isNext(sign)) return false
    advance()
    return true
  }

  function expect(sign: string): void {
    if (!accept(sign)) throw fail(`"${sign}" expected`)
  }

  function list(end: string): Term[] {
    const terms: Term[] = []
    if (accept(end)) return terms
    do terms.push(choice())
    while (accept(','))
    expect(end)
    return terms
  }

  function argumentsOf(): Term[] {
    PATTERN.lastIndex = position
    const match = PATTERN.exec(source)
    if (!match) {
      advance()
      return list(')')
    }
    const pattern = new RegExp(match[1], match[2])
    position = PATTERN.lastIndex
    advance()
    expect(')')
    return [() => pattern]
  }

  function simple(): Term {
    const { kind, value } = token
    if (accept('(')) {
      const inner = choice()
      expect(')')
      return inner
    }
    if (accept('[')) {
      const terms = list(']')
      return (scope) => terms.map((term) => term(scope))
    }
    advance()
    if (kind === 'number') return () => Number(value)
    if (kind === 'text') return () => value.slice(1, -1).replace(/\\(.)/g, '$1')
    if (kind !== 'name') throw fail('A value expected')
    if (value === 'true' || value === 'false') return () => value === 'true'
    if (value === 'null') return () => null
    if (!names.includes(value)) throw fail(`Unknown name ${value}`)
    return (scope) => scope[value]
  }

  function member(): Term {
    let target = simple()
    while (accept('.')) {
      const object = target
      const name = token.value
      if (token.kind !== 'name') throw fail('A name expected')
      advance()
      if (isNext('(')) {
        if (!DATA_METHODS.includes(name) && !Object.hasOwn(TEXT_METHODS, name)) throw fail(`Unknown ${name}()`)
        const args = argumentsOf()
        target = (scope) =>
          call(
            object(scope),
            name,
            args.map((term) => term(scope)),
          )
      } else target = (scope) => property(object(scope), name)
    }
    return target
  }

  function unary(): Term {
    if (accept('!')) {
      const term = unary()
      return (scope) => !truth(term(scope))
    }
    if (accept('-')) {
      const term = unary()
      return (scope) => -number(term(scope))
    }
    return member()
  }

  function binary(level: number): Term {
    if (level === LEVELS.length) return unary()
    let left = binary(level + 1)
    while (token.kind === 'sign' && LEVELS[level].includes(token.value)) {
      const operator = OPERATORS[token.value]
      const first = left
      advance()
      const right = binary(level + 1)
      left = (scope) => operator(first(scope), right, scope)
    }
    return left
  }

  function choice(): Term {
    const condition = binary(0)
    if (!accept('?')) return condition
    const yes = choice()
    expect(':')
    const no = choice()
    return (scope) => (truth(condition(scope)) ? yes(scope) : no(scope))
  }

  advance()
  const rule = choice()
  if (token.kind !== 'end') throw fail('The end expected')
  return rule
}
