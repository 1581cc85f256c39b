import fs from 'node:fs'
import path from 'node:path'
import { gunzipSync } from 'node:zlib'
import type { Owner } from '../cloud/Owner'
import { readSigned, sign, signingKey } from './accounts/tokens'
import { decodeFields, type Value } from './documentValues'
import { readUpload } from './files/filesHandler'
import { type Exchange, type Handler, HttpError, readBody, readJson, send } from './http'

const FILES_OF_A_PAGE = 100
const ACCOUNTS_OF_A_PAGE = 5

/** Returns the token for uploads. It can be made only with access to the cloud's data folder. */
export const ownerToken = (dataFolder: string) => sign({ owner: true }, signingKey(dataFolder))

const markOf = (dataFolder: string) => path.join(dataFolder, 'uploaded')

/** Whether the cloud's content is that of an upload. */
export const hasUpload = (dataFolder: string) => fs.existsSync(markOf(dataFolder))

/** The addresses by which a project's owner reads and writes past all rules, as Google's services have them. */
export function ownerHandler(owner: Owner, dataFolder: string): Handler {
  const key = signingKey(dataFolder)
  const routes: [method: string, address: RegExp, answer: (exchange: Exchange, place: string) => Promise<unknown>][] = [
    [
      'GET',
      /^\/(.*)\.json$/,
      ({ url: { searchParams } }, place) => {
        const [first, last] = ['startAt', 'endAt'].map((name) => JSON.parse(searchParams.get(name) ?? 'null'))
        return owner.readDatabase(place, searchParams.has('orderBy') ? { first, last } : undefined)
      },
    ],
    ['PATCH', /^\/()\.json$/, async ({ request }) => owner.writeDatabase(await readJson(request))],
    [
      'POST',
      /^\/v1\/(projects\/[^/]+\/databases\/[^/]+\/documents\/?):commit$/,
      async ({ request }, store) => {
        const { writes } = (await readJson(request)) as { writes: { update: { name: string; fields: Fields } }[] }
        await owner.writeDocuments(
          writes.map(({ update }) => {
            const [collection, id] = update.name.slice(store.length + 1).split('/')
            return { collection, id, fields: decodeFields(update.fields) }
          }),
        )
      },
    ],
    [
      'GET',
      /^\/storage\/v1\/b\/[^/]+\/o()$/,
      async ({ url }) => {
        const files = Object.entries(await owner.readChecksums(url.searchParams.get('prefix') ?? ''))
        const start = Number(url.searchParams.get('pageToken'))
        const end = start + FILES_OF_A_PAGE
        return {
          items: files.slice(start, end).map(([name, md5Hash]) => ({ name, md5Hash })),
          nextPageToken: end < files.length ? `${end}` : undefined,
        }
      },
    ],
    [
      'POST',
      /^\/upload\/storage\/v1\/b\/[^/]+\/o()$/,
      async ({ request }) => {
        const { name, content, isPacked } = readUpload(request, await readBody(request))
        await owner.writeFile(name, isPacked ? gunzipSync(content) : content)
      },
    ],
    [
      'GET',
      /^\/v1\/projects\/[^/]+\/accounts:batchGet()$/,
      async ({ url }) => {
        const start = Number(url.searchParams.get('nextPageToken'))
        const end = start + ACCOUNTS_OF_A_PAGE
        const ids = [...(await owner.readAccounts())].slice(start, end)
        return { users: ids.map((localId) => ({ localId })), nextPageToken: `${end}` }
      },
    ],
  ]
  return async (exchange) => {
    const { request, response } = exchange
    const [, token] = request.headers.authorization?.match(/^Bearer (.+)$/) ?? []
    // The web app has files whose addresses end like those of the database.
    const route = token && routes.find(([method, address]) => method === request.method && address.test(exchange.path))
    if (!route) return false
    const claims = readSigned(token, key) as { owner?: true } | null
    if (!claims?.owner) throw new HttpError(401, 'Only the owner of this cloud may do that')
    const [, address, answer] = route
    if (request.method !== 'GET') fs.writeFileSync(markOf(dataFolder), '')
    const [, place] = exchange.path.match(address) as string[]
    send(response, 200, JSON.stringify((await answer(exchange, place)) ?? null), { 'Content-Type': 'application/json' })
    return true
  }
}

type Fields = Record<string, Value>
