/** @jest-environment node */
import '../local-cloud/nodeFetch'
import fs from 'node:fs'
import path from 'node:path'
import { readContent } from '../local-cloud/content/readContent'
import { sampleContent } from '../local-cloud/places'
import { type Cloud, startTemporaryCloud } from '../local-cloud/server'
import { newFolder } from '../local-cloud/testFolder'
import type { Owner } from './Owner'
import { localProject, ownerOf } from './ownerOf'
import { putBack } from './putBack'

let cloud: Cloud
let owner: Owner
/** The ids of all accounts. */
const accounts = new Set(['anna', 'ben', 'zoe'])
beforeAll(async () => {
  cloud = await startTemporaryCloud()
  owner = { ...ownerOf(localProject(cloud.url, cloud.ownerToken)), readAccounts: async () => accounts }
})
afterAll(() => cloud.close())

const fill = (database: object) => cloud.database.write('', database)
const run = async (copy: string | Buffer, parts: string[] = [], to = owner) => {
  const file = path.join(newFolder(), 'copy.json')
  fs.writeFileSync(file, copy)
  const reports: string[] = []
  await putBack(to, file, parts, (done) => reports.push(done))
  return reports
}

const anna = { user: { FirebaseId: 'anna' }, statistics: { Score: 20 }, userLanguages: [{ ID: 1 }, { ID: 2 }] }
const ben = { user: { FirebaseId: 'ben' }, statistics: { Score: 30 } }
const copy = {
  SyncVersions: { DisplayNames: 1200, TermsAndConditions: 1001, Avatars: 'avatars.json' },
  clubShortIdentifiers: { 9: 'former', 10: 'parrots', constructor: 'parrots' },
  deletedUsers: { dora: 1 },
  friends: {
    anna: { ben: { name: 'Ben', score: 30 }, zoe: { name: 'Zoë' } },
    ben: { anna: { name: 'Anna' }, gina: { name: 'Gina' } },
  },
  languageTests: [{ title: 'A' }, { title: 'B' }],
  ownersNote: 'Spring sale',
  quorvoLeagues: { one: { league: { membersCount: 2 }, members: { anna: { score: 20 }, ben: { score: 30 } } } },
  users: {
    anna: { ...anna, clubs: { parrots: { Score: 5 } } },
    ben,
    gina: { user: { FirebaseId: 'gina' } },
    zoe: { user: { FirebaseId: 'zoe' } },
  },
}

test('putBack restores what the cloud lacks, keeps what it has, and brings back no deleted users', async () => {
  const newer = { user: { FirebaseId: 'anna' }, statistics: { Score: 40 }, userLanguages: [{ ID: 1 }] }
  fill({
    clubShortIdentifiers: { 9: 'toucans' },
    deletedUsers: { zoe: 2 },
    friends: { anna: { finn: { name: 'Finn' }, ben: { score: 50 } } },
    languageTests: [{ title: 'C' }],
    quorvoLeagues: { one: { members: { anna: { score: 40 } } } },
    users: { anna: newer, ben: { user: { Online: 0 }, statistics: { Score: 1 } } },
  })
  const expected = {
    SyncVersions: { DisplayNames: 1300, TermsAndConditions: 1001, Avatars: 'avatars.json' },
    clubShortIdentifiers: { 9: 'toucans', 10: 'parrots', constructor: 'parrots' },
    deletedUsers: { dora: 1, zoe: 2 },
    friends: { anna: { ben: { name: 'Ben', score: 50 }, finn: { name: 'Finn' } }, ben: { anna: { name: 'Anna' } } },
    languageTests: { 0: { title: 'C' } },
    ownersNote: 'Spring sale',
    quorvoLeagues: { one: { league: { membersCount: 2 }, members: { anna: { score: 40 }, ben: { score: 30 } } } },
    users: { anna: { ...newer, userLanguages: { 0: { ID: 1 } }, clubs: { parrots: { Score: 5 } } }, ben },
  }
  for (const _ of ['once', 'again']) {
    const [first] = await run(JSON.stringify(copy))
    expect(first).toContain("1 of the copy's 4 learners")
    expect(cloud.database.read('')).toEqual(expected)
  }
})

test('putBack restores only the named parts, and rejects a part that the copy lacks', async () => {
  fill({ SyncVersions: { Urgent: 1 } })
  await expect(run(JSON.stringify(copy), ['friends', 'languageTests', 'user'])).rejects.toThrow('no part user.')
  expect(cloud.database.read('')).toEqual({ SyncVersions: { Urgent: 1 } })
  await run(JSON.stringify(copy), ['friends', 'languageTests'])
  expect(Object.keys(cloud.database.read('') as object).sort()).toEqual(['SyncVersions', 'friends', 'languageTests'])
})

test('putBack sends a long copy in pieces, and a second run continues an interrupted one', async () => {
  const text = `{"[\\,😀é${'x'.repeat(2_600_000)}\\"`
  const month = Object.fromEntries([1, 2, 3].map((number) => [`"a, {b" ${number}`, { text, number }]))
  const long = { challengeLeagues: { 'what?%\\': { '2030_01': month, '2030_02': { a: 1 } } }, events: { a: 1 } }
  fill({ SyncVersions: { Urgent: 1 } })
  let writes = 0
  const breaking: Owner = {
    ...owner,
    async writeDatabase(values) {
      if (++writes === 2) throw new Error('The connection was lost')
      await owner.writeDatabase(values)
    },
  }
  await expect(run(JSON.stringify(long, null, 1), [], breaking)).rejects.toThrow('lost')
  expect(cloud.database.read('events')).toBeNull()
  await run(JSON.stringify(long), [], breaking)
  expect(writes).toBe(5)
  expect(JSON.stringify(cloud.database.read('')) === JSON.stringify({ SyncVersions: { Urgent: 1 }, ...long })).toBe(
    true,
  )
})

test('all accounts are read, also when they come in pages', async () => {
  const known = await ownerOf(localProject(cloud.url, cloud.ownerToken)).readAccounts()
  expect([...known].sort()).toEqual(
    readContent(sampleContent)
      .accounts.map(({ uid }) => uid)
      .sort(),
  )
})

test.each([
  ['an empty file', ''],
  ['an empty database', 'null'],
  ['a list', '[{"users":1},{"users":2}]'],
  ['the list of accounts', '{"users":[{"localId":"anna"},{"localId":"ben"}]}'],
  ['the list of deleted users', '{"dora":1,"gina":2}'],
  ['a compressed copy', Buffer.from([0x1f, 0x8b, 8, 0, 0x7b, 0x22])],
  ['a copy that breaks off within a text', '{"events":{"a":1},"users":{"a":{"name":"An'],
  ['a copy that breaks off between entries', '{"events":{"a":1},"users":{"a":{"name":"Anna"}},'],
])('putBack refuses %s', async (_, copy) => {
  fill({ users: { ben } })
  await expect(run(copy)).rejects.toThrow(/is no (copy of the database|unpacked copy, or breaks off)\./)
  expect(cloud.database.read('')).toEqual({ users: { ben } })
})
