import fs from 'node:fs'
import { cp } from 'node:fs/promises'
import http from 'node:http'
import type { AddressInfo } from 'node:net'
import os from 'node:os'
import path from 'node:path'
import { WebSocketServer } from 'ws'
import type { Owner } from '../cloud/Owner'
import { publishContent } from '../cloud/publishContent'
import { Accounts } from './accounts/Accounts'
import { accountsHandler } from './accounts/accountsHandler'
import { fillComingMonths } from './comingMonths'
import { sendCommunityNews } from './communityNews'
import { readContent, type SampleContent } from './content/readContent'
import { type DocumentChange, Documents } from './Documents'
import { Connection } from './database/Connection'
import { Database } from './database/Database'
import { longPollingHandler } from './database/longPollingHandler'
import { Query } from './database/Query'
import { parsePath, toJson } from './database/Tree'
import { documentsHandler } from './documentsHandler'
import type { Fields } from './documentValues'
import { Files } from './files/Files'
import { filesHandler } from './files/filesHandler'
import { checkFolderIsFree, makeFolderLock } from './folderLock'
import { dictionaryHandler } from './functions/dictionaryHandler'
import { functionsHandler } from './functions/functionsHandler'
import { MailList } from './functions/MailList'
import { type Exchange, type Handler, HttpError, send } from './http'
import { writeHallOfFame } from './monthWinners'
import { Outbox } from './Outbox'
import { hasUpload, ownerHandler, ownerToken } from './ownerHandler'
import { pagesHandler } from './pagesHandler'
import { rulesFile, sampleContent } from './places'
import { Rules } from './rules/Rules'
import { webAppHandler } from './webAppHandler'

const LOOPBACK = '127.0.0.1'
const PATH_OF_DATABASE = '/.ws'

export interface CloudOptions {
  /** By default, any free one; also if this one is in use. */
  port?: number
  dataFolder: string
  /** Sample data and files; the cloud's own when absent. */
  contentFolder?: string
  /** The built web app, served at every address that isn't the cloud's own. */
  appFolder?: string
}

export interface Cloud {
  url: string
  port: number
  /** The realtime database past its rules, as its owner sees it. */
  database: { read(path: string): unknown; write(path: string, value: unknown): void }
  /** The token with which its owner uploads. */
  ownerToken: string
  /** The time of the realtime database, and a way to let some of it pass at once. */
  now(): number
  advanceClock(ms: number): void
  /** Every token issued so far counts as expired; open connections lose their user without a word. */
  refuseTokens(): void
  /** Everybody has to sign in again before changing mail or password or deleting the account. */
  ageSignIns(): void
  close(): Promise<void>
}

export async function startCloud(options: CloudOptions): Promise<Cloud> {
  const { port = 0, dataFolder, contentFolder = sampleContent, appFolder } = options
  const content = readContent(contentFolder)
  await checkFolderIsFree(dataFolder)
  const lock = makeFolderLock(dataFolder)
  const accounts = new Accounts(dataFolder)
  const database = new Database(dataFolder)
  const rules = new Rules(rulesFile)
  const outbox = new Outbox(dataFolder)
  const mailList = new MailList(dataFolder, outbox)
  const files = new Files(dataFolder, content.filesFolder)
  const documents = new Documents(dataFolder)
  const owner: Owner = {
    async readDatabase(place, range) {
      const found = database.read(parsePath(place))
      if (!range) return toJson(found)
      const entries = new Query({ i: '.key', sp: range.first, ep: range.last }).select(found)
      return Object.fromEntries([...entries].map(([name, entry]) => [name, toJson(entry)]))
    },
    writeDatabase: async (values) => database.commit(database.propose(Object.entries(values))),
    readDocuments: async (collection) => documents.of(collection),
    writeDocuments: async (changes) => documents.write(changes),
    readChecksums: async (start) => files.checksums(start),
    writeFile: async (name, file) => files.save(name, file),
    readAccounts: async () => accounts.ids(),
  }

  // The database comes last and in one step: if a start breaks off before, the next one does it all again.
  if (database.isNew()) {
    for (const account of content.accounts) if (!accounts.findByEmail(account.email)) await accounts.create(account)
    documents.write(asNew(content.documents))
    database.commit(database.propose([['', content.database]]))
  }
  // What no user can change follows the sample content without a reset, until the first upload.
  else if (!hasUpload(dataFolder)) await publishContent(owner, content, { isShared: (part) => !rules.isWritten(part) })

  writeHallOfFame(database)
  fillComingMonths(database, content.database.challengeLeagues as never)
  sendCommunityNews(database, content.news)

  const handlers: Handler[] = [
    lock.handler,
    longPollingHandler,
    accountsHandler(accounts, outbox),
    documentsHandler(documents),
    ownerHandler(owner, dataFolder),
    filesHandler(files, accounts),
    functionsHandler(files, accounts, outbox, mailList),
    dictionaryHandler(content.dictionary),
    pagesHandler(accounts, outbox, mailList, content.answers),
  ]
  if (appFolder) handlers.push(webAppHandler(appFolder))
  const server = http.createServer(async (request, response) => {
    try {
      allowOtherPorts(request, response)
      if (request.method === 'OPTIONS') return send(response, 204, '')
      const exchange = readAddress(request, response)
      for (const handler of handlers) if (await handler(exchange)) return
      send(response, 404, 'Nothing here')
    } catch (error) {
      if (!(error instanceof HttpError)) console.error(`${request.method} ${request.url} failed:`, error)
      if (response.headersSent) response.destroy()
      else if (error instanceof HttpError) send(response, error.status, error.answer)
      else send(response, 500, 'The cloud could not do this')
    }
  })
  // A busy client, as an upload that packs archives, comes back to a kept connection late. By default it is closed after 5 s.
  server.keepAliveTimeout = 120_000
  const sockets = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 * 1024 })
  server.on('upgrade', (request, socket, head) => {
    socket.on('error', () => socket.destroy())
    if (!request.url?.startsWith(PATH_OF_DATABASE)) return socket.destroy()
    sockets.handleUpgrade(request, socket, head, (client) => {
      new Connection(client, database, accounts, rules, request.headers.host ?? LOOPBACK)
    })
  })

  const actualPort = await listen(server, port)
  const url = `http://${LOOPBACK}:${actualPort}`
  lock.take(url)
  return {
    url,
    port: actualPort,
    database: {
      read: (place) => toJson(database.read(parsePath(place))),
      write: (place, value) => database.commit(database.propose([[place, value]])),
    },
    ownerToken: ownerToken(dataFolder),
    now: () => database.now(),
    advanceClock: (ms) => database.advanceClock(ms),
    refuseTokens: () => accounts.refuseTokens(),
    ageSignIns: () => accounts.ageSignIns(),
    async close() {
      const closed = [...sockets.clients].map((client) => new Promise((resolve) => client.once('close', resolve)))
      for (const client of sockets.clients) client.terminate()
      await Promise.all(closed)
      server.closeAllConnections()
      await new Promise((resolve) => server.close(resolve))
      for (const part of [accounts, database, documents, outbox, mailList, files]) part.close()
      lock.release()
    },
  }
}

interface TemporaryOptions extends Omit<CloudOptions, 'dataFolder'> {
  /** The folder of a closed cloud. This one begins with the same data. */
  beginning?: string
}

/** For tests and measurements: a cloud whose data are gone once it is closed. */
export async function startTemporaryCloud({ beginning, ...options }: TemporaryOptions = {}): Promise<Cloud> {
  const dataFolder = fs.mkdtempSync(path.join(os.tmpdir(), 'cloud-'))
  if (beginning) await cp(beginning, dataFolder, { recursive: true })
  const cloud = await startCloud({ ...options, dataFolder })
  return {
    ...cloud,
    async close() {
      await cloud.close()
      fs.rmSync(dataFolder, { recursive: true, force: true })
    },
  }
}

/** Starts afresh: the next start puts the sample data in again. */
export async function resetCloud(dataFolder: string): Promise<void> {
  await checkFolderIsFree(dataFolder)
  fs.rmSync(dataFolder, { recursive: true, force: true })
}

/** Devices that knew the cloud before a reset ask for what is newer than their newest document. */
function asNew(collections: SampleContent['documents']): DocumentChange[] {
  const documents = Object.entries(collections).flatMap(([collection, entries]) =>
    Object.entries(entries).map(([id, fields]) => ({ collection, id, fields: fields as Fields })),
  )
  const timeOf = (fields: Fields) => Number(fields.lastModified) || 0
  const age = Date.now() - Math.max(0, ...documents.map(({ fields }) => timeOf(fields)))
  return documents.map(({ fields, ...place }) => ({
    ...place,
    fields: { ...fields, lastModified: timeOf(fields) + age },
  }))
}

function listen(server: http.Server, port: number): Promise<number> {
  return new Promise((resolve, reject) => {
    // After any error, not only for a port in use: Windows reserves some, others at each start.
    server.once('error', (error) => (port === 0 ? reject(error) : resolve(listen(server, 0))))
    server.listen(port, LOOPBACK, () => resolve((server.address() as AddressInfo).port))
  })
}

/** The app may come from another port of this machine, a development server's for one, but from no other machine. */
function allowOtherPorts(request: http.IncomingMessage, response: http.ServerResponse): void {
  const { origin } = request.headers
  if (!origin || !/^https?:\/\/(localhost|127\.0\.0\.1|\[::1\])(:\d+)?$/.test(origin)) return
  response.setHeader('Access-Control-Allow-Origin', origin)
  response.setHeader('Vary', 'Origin')
  response.setHeader('Access-Control-Allow-Methods', 'GET, POST, PUT, PATCH, DELETE, HEAD')
  response.setHeader('Access-Control-Allow-Headers', request.headers['access-control-request-headers'] ?? '*')
  response.setHeader('Access-Control-Expose-Headers', '*')
}

function readAddress(request: http.IncomingMessage, response: http.ServerResponse): Exchange {
  try {
    const url = new URL(`http://${request.headers.host || LOOPBACK}${request.url}`)
    return { request, response, url, path: decodeURIComponent(url.pathname) }
  } catch {
    throw new HttpError(400, 'Not an address')
  }
}
