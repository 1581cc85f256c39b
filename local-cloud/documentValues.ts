import { HttpError } from './http'

/** A value as the document store writes it: one entry, named by its type. */
export type Value = Record<string, unknown>
export type Fields = Record<string, unknown>

export const refuse = (message: string) =>
  new HttpError(400, [{ error: { code: 400, message, status: 'INVALID_ARGUMENT' } }])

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

export function decode(value: Value): unknown {
  const [[type, content] = []] = Object.entries(value)
  if (type === 'nullValue') return null
  if (type === 'integerValue' || type === 'doubleValue') return Number(content)
  if (type === 'stringValue' || type === 'booleanValue') return content
  if (type === 'arrayValue') return ((content as { values?: Value[] }).values ?? []).map(decode)
  if (type === 'mapValue') return decodeFields((content as { fields?: Record<string, Value> }).fields ?? {})
  throw refuse(`Can't read ${type}`)
}

export const decodeFields = (fields: Record<string, Value>): Fields =>
  Object.fromEntries(Object.entries(fields).map(([name, value]) => [name, decode(value)]))
