import type { IncomingMessage, ServerResponse } from 'node:http'

const MAX_BODY_BYTES = 64 * 1024 * 1024

/** Ends a request with this status and answer. */
export class HttpError extends Error {
  constructor(
    readonly status: number,
    readonly answer: string | object,
  ) {
    super(typeof answer === 'string' ? answer : JSON.stringify(answer))
  }
}

export interface Exchange {
  request: IncomingMessage
  response: ServerResponse
  url: URL
  /** The address's path, decoded. */
  path: string
}

/** Answers a request, or returns false when it isn't its own. */
export type Handler = (exchange: Exchange) => boolean | Promise<boolean>

export async function readBody(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = []
  let length = 0
  for await (const chunk of request) {
    length += chunk.length
    if (length > MAX_BODY_BYTES) throw new HttpError(413, 'Too long')
    chunks.push(chunk)
  }
  return Buffer.concat(chunks)
}

export async function readJson(request: IncomingMessage): Promise<Record<string, unknown>> {
  const text = (await readBody(request)).toString()
  try {
    const json: unknown = JSON.parse(text || '{}')
    if (typeof json === 'object' && json !== null) return json as Record<string, unknown>
  } catch {}
  throw new HttpError(400, { error: { code: 400, message: 'INVALID_ARGUMENT', status: 'INVALID_ARGUMENT' } })
}

export function send(
  response: ServerResponse,
  status: number,
  body: string | Buffer | object,
  headers: Record<string, string> = {},
): void {
  const isText = typeof body === 'string'
  const isRaw = isText || Buffer.isBuffer(body)
  const type = isText ? 'text/plain; charset=utf-8' : 'application/json; charset=utf-8'
  response.writeHead(status, { 'Content-Type': type, 'Cache-Control': 'no-store', ...headers })
  response.end(isRaw ? body : JSON.stringify(body))
}
