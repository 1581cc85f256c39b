import type { Documents } from './Documents'
import { decode, encodeFields, type Fields, refuse, type Value } from './documentValues'
import { type Handler, readJson, send } from './http'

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

/** Queries of the document store, which everybody may make. */
export function documentsHandler(documents: Documents): Handler {
  const run = ({ from, where, orderBy = [], limit }: StructuredQuery) => {
    const { collectionId } = from[0]
    const found = Object.entries(documents.of(collectionId)).filter(([, fields]) => !where || satisfies(fields, where))
    found.sort(([idA, a], [idB, b]) => {
      for (const { field, direction } of orderBy) {
        const name = field.fieldPath
        const order = name === '__name__' ? compare(idA, idB) : compare(a[name], b[name])
        if (order !== 0) return direction === 'DESCENDING' ? -order : order
      }
      return 0
    })
    return found.slice(0, limit).map(([id, fields]) => ({ collectionId, id, fields }))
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
