export type Folder = 'documents' | 'cache'

/**
 * Takes a path of the app's file store apart: "/English/a.png" lies in the documents folder, "cache:/a.png" in the
 * cache folder. Throws when the path would leave its folder; names in it can come from the outside.
 */
export function parsePath(path: string): { folder: Folder; names: string[] } {
  const inCache = path.startsWith('cache:')
  const rest = inCache ? path.slice('cache:'.length) : path
  const names = rest.split('/').filter((name) => name !== '' && name !== '.')
  if (names.includes('..') || rest.includes('\0')) throw new Error(`The path "${path}" leaves its folder`)
  if (/^[a-z]+:\/\//i.test(rest)) throw new Error(`"${path}" is an address, not a path`)
  return { folder: inCache ? 'cache' : 'documents', names }
}

/** The same for what is written or deleted: never the whole folder. */
export function parseFilePath(path: string) {
  const parsed = parsePath(path)
  if (parsed.names.length === 0) throw new Error(`"${path}" names no file`)
  return parsed
}

export interface DownloadOptions {
  /** `total` is 0 while the server hasn't said it. */
  onProgress?(done: number, total: number): void
  headers?: Record<string, string>
  /** Sent as a POST request; without it the request is a GET. */
  body?: string
  /** Ends the download, which then rejects. */
  signal?: AbortSignal
}

/** How much of a download `refusePage` needs. */
export const START_BYTES = 100

/** No file is a web page: where one comes, a company's or a school's filter has answered in the server's place. */
export function refusePage(start: Uint8Array): void {
  if (/^\s*<(!doctype html|html)/i.test(new TextDecoder().decode(start)))
    throw new Error('A web page has come in place of a file')
}

/** The failure of a download that the server refused; a missing file has the code of the cloud's file storage. */
export class DownloadError extends Error {
  readonly code: string
  constructor(readonly status: number) {
    super(`The server answered a download with ${status}`)
    this.code = status === 404 ? 'storage/object-not-found' : 'storage/unknown'
  }
}
