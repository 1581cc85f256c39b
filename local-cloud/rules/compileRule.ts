import { RuleData, RuleFailure } from './RuleData'
import { type Type, typeOfCall, typeOfOperation, typeOfProperty } from './ruleTypes'

export type Scope = Readonly<Record<string, unknown>>
type Run = (scope: Scope) => unknown

interface Term {
  type: Type
  run: Run
}

const TOKENS =
  /\s*(?:(?<number>\d+(?:\.\d+)?)|(?<text>'(?:[^'\\]|\\.)*'|"(?:[^"\\]|\\.)*")|(?<name>[$A-Za-z_][\w$]*)|(?<sign>===|!==|==|!=|<=|>=|&&|\|\||[-+*/%<>!?:.,()[\]]))/y

/** A regular expression may only stand as an argument; elsewhere "/" divides. */
const PATTERN = /\s*\/((?:[^/\\]|\\.)+)\/(i?)/y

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

const number = (value: unknown): number => {
  if (typeof value !== 'number') throw new RuleFailure('Not a number')
  return value
}

const OPERATORS: Record<string, (left: unknown, right: Run, scope: Scope) => unknown> = {
  '||': (left, right, scope) => left || right(scope),
  '&&': (left, right, scope) => left && right(scope),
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
  if (left === null && right === null) return 0
  if (typeof left === 'string' && typeof right === 'string') return left < right ? -1 : Number(left > right)
  return number(left) - number(right)
}

function add(left: unknown, right: unknown): string | number {
  if (typeof left === 'string') return left + (typeof right === 'string' ? right : number(right))
  return typeof right === 'string' ? number(left) + right : number(left) + number(right)
}

/** `typeOfCall` has let only known methods through. */
function call(target: unknown, name: string, args: unknown[]): unknown {
  const ofText = Object.hasOwn(TEXT_METHODS, name) ? TEXT_METHODS[name] : null
  if (target instanceof RuleData && !ofText) {
    return (target[name as keyof RuleData] as (...given: unknown[]) => unknown)(...args)
  }
  const isText = [target, ...args].every((value) => typeof value === 'string' || value instanceof RegExp)
  if (!ofText || !isText) throw new RuleFailure(`Nothing for ${name}()`)
  return ofText(target as string, ...(args as never[]))
}

function property(target: unknown, name: string): unknown {
  if (target === null) return null
  if (typeof target === 'string' && name === 'length') return target.length
  return typeof target === 'object' && Object.hasOwn(target, name) ? (target as Record<string, unknown>)[name] : null
}

const constant = (type: Type, value: unknown): Term => ({ type, run: () => value })

/**
 * Reads a rule of the database's language, and refuses what the real database wouldn't save. `names` tells what else
 * may stand there. Nothing of it is ever run as JavaScript.
 */
export function compileRule(source: string, names: Readonly<Record<string, Type>>): Run {
  let position = 0
  let token = { kind: 'end', value: '' }

  const isNext = (sign: string) => token.kind === 'sign' && token.value === sign

  const fail = (message: string) => new Error(`${message} at ${position} in the rule: ${source}`)

  /** Throws when a term has no type. */
  function typed(type: Type | null, name: string, run: Run): Term {
    if (!type) throw fail(`Wrong types for ${name}`)
    return { type, run }
  }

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
    return [constant('pattern', pattern)]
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
      const areNames = terms.length > 0 && terms.every(({ type }) => type === 'string' || type === 'any')
      return typed(areNames ? 'names' : null, 'a list', (scope) => terms.map((term) => term.run(scope)))
    }
    advance()
    if (kind === 'number') return constant('number', Number(value))
    if (kind === 'text') return constant('string', value.slice(1, -1).replace(/\\(.)/g, '$1'))
    if (kind !== 'name') throw fail('A value expected')
    if (value === 'true' || value === 'false') return constant('boolean', value === 'true')
    if (value === 'null') return constant('null', null)
    if (!Object.hasOwn(names, value)) throw fail(`Unknown name ${value}`)
    return { type: names[value], run: (scope) => scope[value] }
  }

  function member(): Term {
    let target = simple()
    while (accept('.')) {
      const { type, run } = target
      const name = token.value
      if (token.kind !== 'name') throw fail('A name expected')
      advance()
      if (isNext('(')) {
        const args = argumentsOf()
        const types = args.map((term) => term.type)
        target = typed(typeOfCall(type, name, types), `${name}()`, (scope) =>
          call(
            run(scope),
            name,
            args.map((term) => term.run(scope)),
          ),
        )
      } else target = typed(typeOfProperty(type, name), `.${name}`, (scope) => property(run(scope), name))
    }
    return target
  }

  function unary(): Term {
    if (accept('!')) {
      const { type, run } = unary()
      return typed(type === 'boolean' ? type : null, '!', (scope) => !run(scope))
    }
    if (accept('-')) {
      const { type, run } = unary()
      return typed(typeOfOperation('-', 'number', type), '-', (scope) => -number(run(scope)))
    }
    return member()
  }

  function binary(level: number): Term {
    if (level === LEVELS.length) return unary()
    let left = binary(level + 1)
    while (token.kind === 'sign' && LEVELS[level].includes(token.value)) {
      const sign = token.value
      const first = left
      advance()
      const second = binary(level + 1)
      left = typed(typeOfOperation(sign, first.type, second.type), sign, (scope) =>
        OPERATORS[sign](first.run(scope), second.run, scope),
      )
    }
    return left
  }

  function choice(): Term {
    const condition = binary(0)
    if (!accept('?')) return condition
    const yes = choice()
    expect(':')
    const no = choice()
    const type = yes.type === no.type ? yes.type : 'any'
    return typed(condition.type === 'boolean' ? type : null, '?', (scope) =>
      condition.run(scope) ? yes.run(scope) : no.run(scope),
    )
  }

  advance()
  const rule = choice()
  if (token.kind !== 'end') throw fail('The end expected')
  if (rule.type !== 'boolean') throw fail('Not certainly true or false')
  return rule.run
}
