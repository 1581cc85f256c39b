import fs from 'node:fs'
import { type Account, AccountError, type Accounts } from '../accounts/Accounts'
import type { Files, StoredFile } from '../files/Files'
import { type Exchange, type Handler, HttpError, readJson, send } from '../http'
import type { Outbox } from '../Outbox'
import type { MailList, Method } from './MailList'
import { speak } from './speak'

const refuse = (code: number, status: string, message: string) => new HttpError(code, { error: { status, message } })

const METHODS: Method[] = ['POST', 'GET', 'PUT', 'DELETE']

const isRecord = (value: unknown): value is Record<string, unknown> => typeof value === 'object' && value !== null

/** The functions that the app calls: by plain addresses, and by the SDK in the region "europe-west1". */
export function functionsHandler(files: Files, accounts: Accounts, outbox: Outbox, mailList: MailList): Handler {
  async function askPolly({ response, url }: Exchange) {
    const [word, language] = [url.searchParams.get('word'), url.searchParams.get('lang')]
    if (!word || !language) throw refuse(400, 'INVALID_ARGUMENT', 'Which word, and in which language?')
    files.save(`pollyAudio/${language}/${word}.mp3`, await speak(language, word), 'audio/mpeg')
    send(response, 200, {})
  }

  async function sendFcm({ request, response }: Exchange) {
    const { message } = await readJson(request)
    if (!isRecord(message) || typeof message.token !== 'string' || !isRecord(message.data)) {
      throw refuse(400, 'INVALID_ARGUMENT', 'A message names a device and carries data')
    }
    outbox.add('push', message)
    send(response, 200, {})
  }

  const existing = (path: unknown): StoredFile => {
    const file = typeof path === 'string' ? files.find(path) : null
    if (!file) throw refuse(404, 'NOT_FOUND', 'There is no such file')
    return file
  }

  type Callable = (data: Record<string, unknown>, origin: string, account: Account) => unknown
  const callables: Record<string, Callable> = {
    getSignedUrlFromApp: ({ path }, origin) => ({
      signedUrl: `${origin}${files.downloadAddress(existing(path).path)}`,
    }),
    getSignedM3u8FileFromApp({ m3u8Path }, origin) {
      const { path } = existing(m3u8Path)
      return { signedM3u8File: `${origin}/playlists/${encodeURIComponent(path)}?token=${files.tokenFor(path)}` }
    },
    askMailList({ method, attributes }, _, { email }) {
      if (!email || !METHODS.includes(method as Method)) throw refuse(400, 'INVALID_ARGUMENT', 'Who asks for what?')
      return mailList.ask(method as Method, email, isRecord(attributes) ? attributes : {})
    },
  }

  async function call(name: string, { request, response, url }: Exchange) {
    const callable = Object.hasOwn(callables, name) ? callables[name] : undefined
    if (!callable) throw refuse(404, 'NOT_FOUND', 'There is no such function')
    let account: Account
    try {
      account = accounts.authorize(request.headers.authorization?.replace(/^Bearer /, '')).account
    } catch (error) {
      if (error instanceof AccountError) throw refuse(401, 'UNAUTHENTICATED', 'Sign in first')
      throw error
    }
    const { data } = await readJson(request)
    send(response, 200, { result: await callable(isRecord(data) ? data : {}, url.origin, account) })
  }

  /** Sends a playlist, and replaces the relative names of its pieces by addresses that may be loaded. */
  function playlist({ response, url }: Exchange) {
    const path = decodeURIComponent(url.pathname.slice('/playlists/'.length))
    if (url.searchParams.get('token') !== files.tokenFor(path)) throw refuse(403, 'PERMISSION_DENIED', 'Not signed')
    const folder = path.slice(0, path.lastIndexOf('/') + 1)
    const sign = (piece: string) => (piece.includes('://') ? piece : files.downloadAddress(folder + piece))
    const text = fs
      .readFileSync(existing(path).file, 'utf8')
      .replace(/^(?!#)\S.*$/gm, (piece) => sign(piece.trim()))
      .replace(/URI="([^"]+)"/g, (_, piece) => `URI="${sign(piece)}"`)
    send(response, 200, text, { 'Content-Type': 'application/vnd.apple.mpegurl' })
  }

  return async (exchange) => {
    const { path, request, url } = exchange
    const [, name] = path.match(/^\/[^/]+\/europe-west1\/([^/]+)$/) ?? []
    if (name) await call(name, exchange)
    else if (path === '/askPolly') await askPolly(exchange)
    else if (path === '/sendFcm' && request.method === 'POST') await sendFcm(exchange)
    else if (url.pathname.startsWith('/playlists/')) playlist(exchange)
    else return false
    return true
  }
}
