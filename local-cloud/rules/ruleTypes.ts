/**
 * What a rule's text alone tells of a value. The real database saves no rules in which these don't fit together. `any`
 * is the type of `val()` and `auth`, which shows only at a read or write.
 */
export type Type = 'any' | 'boolean' | 'number' | 'string' | 'null' | 'data' | 'names' | 'pattern'

const METHODS: Record<string, [of: Type, takes: Type[], gives: Type]> = {
  val: ['data', [], 'any'],
  exists: ['data', [], 'boolean'],
  child: ['data', ['string'], 'data'],
  parent: ['data', [], 'data'],
  hasChild: ['data', ['string'], 'boolean'],
  hasChildren: ['data', ['names'], 'boolean'],
  isNumber: ['data', [], 'boolean'],
  isString: ['data', [], 'boolean'],
  isBoolean: ['data', [], 'boolean'],
  contains: ['string', ['string'], 'boolean'],
  beginsWith: ['string', ['string'], 'boolean'],
  endsWith: ['string', ['string'], 'boolean'],
  replace: ['string', ['string', 'string'], 'string'],
  toLowerCase: ['string', [], 'string'],
  toUpperCase: ['string', [], 'string'],
  matches: ['string', ['pattern'], 'boolean'],
}

const mayBe = (type: Type, wanted: Type) => type === wanted || (type === 'any' && wanted === 'string')

/** The type that a method returns, or null if none takes these. */
export function typeOfCall(target: Type, name: string, given: Type[]): Type | null {
  if (!Object.hasOwn(METHODS, name)) return null
  const [of, takes, gives] = METHODS[name]
  const isComplete = given.length === takes.length || (name === 'hasChildren' && given.length === 0)
  return mayBe(target, of) && isComplete && given.every((type, index) => mayBe(type, takes[index])) ? gives : null
}

export function typeOfProperty(target: Type, name: string): Type | null {
  if (target === 'any') return 'any'
  return target === 'string' && name === 'length' ? 'number' : null
}

/** An operator's result, or null where it doesn't take both sides. */
export function typeOfOperation(sign: string, left: Type, right: Type): Type | null {
  const areBoth = (...types: Type[]) => types.includes(left) && types.includes(right)
  switch (sign) {
    case '||':
    case '&&':
      return areBoth('boolean') ? 'boolean' : null
    case '==':
    case '===':
    case '!=':
    case '!==':
      return areBoth('any', 'boolean', 'number', 'string', 'null') ? 'boolean' : null
    case '<':
    case '<=':
    case '>':
    case '>=':
      return areBoth('any', 'number') || areBoth('any', 'string') || areBoth('any', 'null') ? 'boolean' : null
    case '+':
      if (!areBoth('any', 'number', 'string')) return null
      if (left === 'string' || right === 'string') return 'string'
      return areBoth('number') ? 'number' : 'any'
    default:
      return areBoth('any', 'number') ? 'number' : null
  }
}
