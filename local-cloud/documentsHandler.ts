import { type Handler, HttpError, readJson, send } from './http'

/** A value as the document store writes it: one entry, named by its type. */
type Value = Record<string, unknown>
type Fields = Record<string, unknown>

interface FieldFilter {
  field: { fieldPath: string }
  op: string
  value: Value
}

interface Filter {
  fieldFilter?: FieldFilter
  compositeFilter?: { op: string; filters: Filter[] }
}

interface StructuredQuery {
  from: { collectionId: string }[]
  where?: Filter
  orderBy?: { field: { fieldPath: string }; direction?: string }[]
  limit?: number
}

const refuse = (message: string) => new HttpError(400, [{ error: { code: 400, message, status: 'INVALID_ARGUMENT' } }])

function encode(value: unknown): Value {
  if (value === null) return { nullValue: null }
  if (typeof value === 'string') return { stringValue: value }
  if (typeof value === 'boolean') return { booleanValue: value }
  if (typeof value === 'number') {
    return Number.isSafeInteger(value) ? { integerValue: String(value) } : { doubleValue: value }
  }
  if (Array.isArray(value)) return { arrayValue: { values: value.map(encode) } }
  return { mapValue: { fields: encodeFields(value as Fields) } }
}

export const encodeFields = (fields: Fields) =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, encode(value)]))

function decode(value: Value): unknown {
  const [[type, content] = []] = Object.entries(value)
  if (type === 'nullValue') return null
  if (type === 'integerValue' || type === 'doubleValue') return Number(content)
  if (type === 'stringValue' || type === 'booleanValue') return content
  if (type === 'arrayValue') return ((content as { values?: Value[] }).values ?? []).map(decode)
  throw refuse(`Can't compare with ${type}`)
}

function matches(fields: Fields, { field, op, value }: FieldFilter): boolean {
  const found = fields[field.fieldPath]
  const wanted = decode(value)
  if (op === 'EQUAL') return found === wanted
  if (op === 'IN' && Array.isArray(wanted)) {
    if (wanted.length > 30) throw refuse("'IN' supports up to 30 comparison values.")
    return wanted.includes(found)
  }
  if (op !== 'GREATER_THAN') throw refuse(`Unknown operator ${op}`)
  return typeof found === typeof wanted && (found as number | string) > (wanted as number | string)
}

function satisfies(fields: Fields, { fieldFilter, compositeFilter }: Filter): boolean {
  if (fieldFilter) return matches(fields, fieldFilter)
  if (compositeFilter?.op !== 'AND') throw refuse('Unknown filter')
  return compositeFilter.filters.every((filter) => satisfies(fields, filter))
}

function compare(a: unknown, b: unknown): number {
  if (a === b) return 0
  return (a as number | string) < (b as number | string) ? -1 : 1
}

/** The document store: collections that everybody may query and nobody can change. */
export function documentsHandler(collections: Record<string, Record<string, object>>): Handler {
  const run = ({ from, where, orderBy = [], limit }: StructuredQuery) => {
    const { collectionId } = from[0]
    const collection = Object.hasOwn(collections, collectionId) ? collections[collectionId] : {}
    const found = Object.entries(collection).filter(([, fields]) => !where || satisfies(fields as Fields, where))
    found.sort(([idA, a], [idB, b]) => {
      for (const { field, direction } of orderBy) {
        const name = field.fieldPath
        const order = name === '__name__' ? compare(idA, idB) : compare((a as Fields)[name], (b as Fields)[name])
        if (order !== 0) return direction === 'DESCENDING' ? -order : order
      }
      return 0
    })
    return found.slice(0, limit).map(([id, fields]) => ({ collectionId, id, fields: fields as Fields }))
  }

  return async ({ request, response, path }) => {
    const [, parent] = path.match(/^\/v1\/(projects\/[^/]+\/databases\/[^/]+\/documents):runQuery$/) ?? []
    if (!parent) return false
    const { structuredQuery } = (await readJson(request)) as { structuredQuery?: StructuredQuery }
    if (typeof structuredQuery?.from?.[0]?.collectionId !== 'string') throw refuse('Which collection?')
    const readTime = new Date().toISOString()
    const found = run(structuredQuery).map(({ collectionId, id, fields }) => ({
      document: {
        name: `${parent}/${collectionId}/${id}`,
        fields: encodeFields(fields),
        createTime: readTime,
        updateTime: readTime,
      },
      readTime,
    }))
    send(response, 200, found.length > 0 ? found : [{ readTime }])
    return true
  }
}
