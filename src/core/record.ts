import { capitalised } from '#/basics/capitalised'

/**
 * Records are tables of their fields: accessors, positional factory and stored form come from the table.
 *
 *     export class WordProgressModel extends defineRecord(
 *       field('wordId', 'WordID', 1),
 *       optional('deactivated', 'Deactivated', false),
 *     ) {}
 *
 * A factory that gets no value for a `field` leaves it absent; the default holds only for `new Model()`.
 */
type Role = 'required' | 'optional' | 'constant' | 'memory'

export interface Field<Name extends string, Key extends string, Value, Kind extends Role, Stored = Value> {
  readonly name: Name
  readonly key: Key
  readonly role: Kind
  /** What the getter's name begins with. */
  readonly getter: string
  /** What the setter's name begins with, when it is not that of the whole record; '' for no setter. */
  readonly setter?: string
  /** The setter leaves the old value when it is given an empty one. */
  readonly keepsOld?: boolean
  initial(): Value
  /** The value that a factory sets instead of the one it was given. */
  accept?(value: Value): Value
  /** What the getter and the stored form give instead of the value as it is held. */
  show?(value: Value): Value
  parse?(stored: Stored): Value
  format?(value: Value): Stored
}

type Initial<Value> = Value | (() => Value)

const initialiser = <Value>(initial: Initial<Value>) =>
  typeof initial === 'function' ? (initial as () => Value) : () => initial

/** A stored value. Lists and maps come from a function, so that records don't share them: `() => []`. */
export function field<Name extends string, Key extends string, Value>(name: Name, key: Key, initial: Initial<Value>) {
  return basic(name, key, initial, 'required')
}

/** A stored value with a fallback for rows and calls that lack it. */
export function optional<Name extends string, Key extends string, Value>(
  name: Name,
  key: Key,
  fallback: Initial<Value>,
  initial = fallback,
) {
  const missing = initialiser(fallback)
  return { ...basic(name, key, initial, 'optional'), accept: (value: Value) => value ?? missing() }
}

/** Like `optional`, and the fallback also replaces an empty value: false, 0 and the empty text. */
export function filled<Name extends string, Key extends string, Value>(
  name: Name,
  key: Key,
  fallback: Initial<Value>,
  initial = fallback,
) {
  const missing = initialiser(fallback)
  return { ...basic(name, key, initial, 'optional'), accept: (value: Value) => value || missing() }
}

/** Stored with the same value in every record: factories take none, and there is no setter. */
export function constant<Name extends string, Key extends string, Value>(name: Name, key: Key, value: Value) {
  return { ...basic(name, key, value, 'constant'), setter: '' as const }
}

/** Worked out while the app runs: neither stored nor an argument of the factory. */
export function memory<Name extends string, Value>(name: Name, initial: Initial<Value>) {
  return basic(name, '', initial, 'memory')
}

interface RecordClass<Value, Stored> {
  new (): Value
  createFromObject<Model>(this: new () => Model, row: object): Model
  serialize(record: never): Stored
}

/** A value that is itself a record; for a row without it, the empty one. */
export function nested<Name extends string, Key extends string, Value, Stored>(
  name: Name,
  key: Key,
  Model: RecordClass<Value, Stored>,
  empty = () => new Model(),
): Field<Name, Key, Value, 'required', Stored> & { readonly getter: 'get' } {
  return {
    name,
    key,
    role: 'required',
    getter: 'get',
    initial: empty,
    parse: (stored) => (stored ? Model.createFromObject(stored) : empty()),
    format: (value) => Model.serialize(value as never),
  }
}

function basic<Name extends string, Key extends string, Value, Kind extends Role>(
  name: Name,
  key: Key,
  initial: Initial<Value>,
  role: Kind,
): Field<Name, Key, Value, Kind> & { readonly getter: 'get' } {
  return { name, key, role, getter: 'get', initial: initialiser(initial) }
}

type AnyField = Field<string, string, unknown, Role, unknown>
type ValueOf<F extends AnyField> = ReturnType<F['initial']>
type StoredOf<F extends AnyField> = F extends { format?(value: never): infer Stored } ? Stored : ValueOf<F>
type SetterOf<F extends AnyField, Prefix extends string> = F extends { readonly setter: infer Own extends string }
  ? Own
  : Prefix

type Accessors<Fields extends readonly AnyField[], Prefix extends string> = {
  [F in Fields[number] as `${F['getter']}${Capitalize<F['name']>}`]: () => ValueOf<F>
} & {
  [F in Fields[number] as SetterOf<F, Prefix> extends '' ? never : `${SetterOf<F, Prefix>}${Capitalize<F['name']>}`]: (
    value: ValueOf<F>,
  ) => void
}

type Arguments<Fields extends readonly AnyField[]> = Fields extends readonly [
  infer F extends AnyField,
  ...infer Rest extends readonly AnyField[],
]
  ? F['role'] extends 'required'
    ? [value: ValueOf<F>, ...Arguments<Rest>]
    : F['role'] extends 'optional'
      ? [value?: ValueOf<F> | null, ...Arguments<Rest>]
      : Arguments<Rest>
  : []

/** The stored form. Absent values are left out, as the cloud refuses `undefined`. */
type Row<Fields extends readonly AnyField[]> = {
  [F in Fields[number] as F['role'] extends 'memory' ? never : F['key']]: StoredOf<F>
}

type Values = Record<string, unknown>
type Methods = Record<string, (this: Values, value?: unknown) => unknown>

function addAccessors(prototype: Methods, { name, getter, setter, keepsOld, show }: AnyField, prefix: string) {
  prototype[getter + capitalised(name)] = show
    ? function () {
        return show(this[name])
      }
    : function () {
        return this[name]
      }
  const set = setter ?? prefix
  if (set) {
    prototype[set + capitalised(name)] = function (value) {
      if (value || !keepsOld) this[name] = value
    }
  }
}

interface FieldsClass<Fields extends readonly AnyField[], Prefix extends string> {
  new (): Accessors<Fields, Prefix>
  /** Every field from its argument, in the order of the table. */
  createFromParams<Model>(this: new () => Model, ...values: Arguments<Fields>): Model
  _createFromRow<Model>(this: new () => Model, row: object): Model
  _createRow(record: Accessors<Fields, Prefix>): Row<Fields>
}

/**
 * For records whose stored forms or factories don't follow the whole pattern: they write their own from the
 * parts given here. `setters` is what the setters' names begin with; '' makes a record that can only be read.
 */
export function defineFields<const Prefix extends string, const Fields extends readonly AnyField[]>(
  setters: Prefix,
  ...fields: Fields
): FieldsClass<Fields, Prefix> {
  const parameterFields = fields.filter(({ role }) => role === 'required' || role === 'optional')
  const storedFields = fields.filter(({ role }) => role !== 'memory')

  class Model {
    constructor() {
      for (const { name, initial } of fields) (this as Values)[name] = initial()
    }
  }
  for (const each of fields) addAccessors(Model.prototype as unknown as Methods, each, setters)

  const create = (Type: typeof Model, read: (field: AnyField, index: number) => unknown) => {
    const record = new Type()
    parameterFields.forEach((each, index) => {
      const value = read(each, index)
      ;(record as Values)[each.name] = each.accept ? each.accept(value) : value
    })
    return record
  }
  return Object.assign(Model, {
    createFromParams(this: typeof Model, ...values: unknown[]) {
      return create(this, (_, index) => values[index])
    },
    _createFromRow(this: typeof Model, row: Values) {
      return create(this, ({ key, parse }) => (parse ? parse(row[key]) : row[key]))
    },
    _createRow(record: Values) {
      const row: Values = {}
      for (const { name, key, show, format } of storedFields) {
        const value = show ? show(record[name]) : record[name]
        if (value !== undefined) row[key] = format ? format(value) : value
      }
      return row
    },
  }) as unknown as FieldsClass<Fields, Prefix>
}

type RowWithoutId<Fields extends readonly AnyField[]> = Omit<Row<Fields>, 'ID'>

interface ModelClass<Fields extends readonly AnyField[]> extends FieldsClass<Fields, 'set'> {
  createFromObject<Model>(this: new () => Model, row: object): Model
  createFromObjectMultiple<Model>(this: new () => Model, rows: readonly object[]): Model[]
  serialize(record: Accessors<Fields, 'set'>): Row<Fields>
  serializeWithoutId(record: Accessors<Fields, 'set'>): RowWithoutId<Fields>
  serializeMultiple(records: readonly Accessors<Fields, 'set'>[]): Row<Fields>[]
  serializeWithoutIdMultiple(records: readonly Accessors<Fields, 'set'>[]): RowWithoutId<Fields>[]
}

/**
 * A record with the whole pattern: accessors, factories and stored forms. Editors find no definition of `getPhraseWord`:
 * it comes from `field('phraseWord', …)`, so search for `'phraseWord'`.
 */
export function defineRecord<const Fields extends readonly AnyField[]>(...fields: Fields): ModelClass<Fields> {
  const Model = defineFields('set', ...fields)
  type Self = ModelClass<Fields>
  type Instance = Accessors<Fields, 'set'>

  return Object.assign(Model, {
    createFromObject: Model._createFromRow,
    createFromObjectMultiple(this: Self, rows: readonly object[]) {
      return rows.map((row) => this.createFromObject(row))
    },
    serialize: Model._createRow,
    serializeWithoutId(record: Instance) {
      const { ID, ...row } = Model._createRow(record) as Values
      return row
    },
    serializeMultiple(this: Self, records: readonly Instance[]) {
      return records.map((record) => this.serialize(record))
    },
    serializeWithoutIdMultiple(this: Self, records: readonly Instance[]) {
      return records.map((record) => this.serializeWithoutId(record))
    },
  }) as unknown as ModelClass<Fields>
}
