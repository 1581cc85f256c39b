/** @jest-environment node */
import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'
import { monthKey } from '../src/basics/monthKey'
import { sampleContent } from './places'
import { startCloud } from './server'
import { startTestCloud } from './testClient'

type Inbox = Record<string, { event: { EventValues: string[]; EventOptions: { DataImage: string }[] } }> | null

let cloud: Awaited<ReturnType<typeof startTestCloud>>
beforeAll(async () => {
  cloud = await startTestCloud()
})
afterAll(() => cloud.close())

test('a user who joins a community gets its news in their language, and none when their record is sent again', () => {
  const record = { user: { Locale: 'de' }, sponsor: [{ SponsorID: 7 }] }
  const inbox = () => cloud.database.read('foreignEvents/kora') as Inbox
  cloud.database.write('users/kora', { user: record.user })
  expect(inbox()).toBeNull()
  cloud.database.write('users/kora', record)
  const events = Object.values(inbox() ?? {}).map(({ event }) => event)
  expect(events.map(({ EventValues }) => EventValues[0])).toContainEqual(expect.stringMatching(/Sonntagstour/))
  const pictures = events.map(({ EventOptions }) => path.join(sampleContent, 'files', EventOptions[0].DataImage))
  expect(pictures.filter((picture) => !fs.existsSync(picture))).toEqual([])

  cloud.database.write('foreignEvents/kora', null)
  cloud.database.write('users/kora', record)
  expect(inbox()).toBeNull()
  cloud.database.write('users/kora/sponsor/0/SponsorID', 114)
  expect(Object.keys(inbox() ?? {})).toHaveLength(2)
})

test.each([
  ['es', /ruta del domingo/],
  ['ex', /ruta del domingo/],
  ['br', /passeio de domingo vai/],
  ['rw', /Sunday tour/],
])('a user with the app in "%s" gets a community’s news in that language or in English', (locale, said) => {
  cloud.database.write(`users/${locale}`, { user: { Locale: locale }, sponsor: [{ SponsorID: 7 }] })
  const events = Object.values((cloud.database.read(`foreignEvents/${locale}`) as Inbox) ?? {})
  expect(events.map(({ event }) => event.EventValues[0])).toContainEqual(expect.stringMatching(said))
})

test('the challenge of each of the next twelve months has at least 15 players with points', () => {
  const today = new Date()
  const challenges = cloud.database.read('challengeLeagues') as Record<string, Record<string, { info: object }>>
  for (const months of Object.values(challenges))
    for (let offset = 0; offset <= 12; offset++) {
      const month = monthKey(new Date(today.getFullYear(), today.getMonth() + offset, 1).getTime())
      const scores = Object.values(months[month].info).filter(({ score }) => score > 0)
      expect(scores.length).toBeGreaterThanOrEqual(15)
    }
})

test('the best players of a finished month are in the hall of fame after the next start', async () => {
  const dataFolder = fs.mkdtempSync(path.join(os.tmpdir(), 'months-'))
  const player = (name: string, score: number) => ({ name, character: '7-w-1', score })
  let restarted = await startCloud({ dataFolder })
  const [challenge] = Object.keys(restarted.database.read('hallOfFame') as object)
  const info = { kora: player('Kora', 12), idle: player('Idle', 0), liam: player('Liam', 30) }
  restarted.database.write(`challengeLeagues/${challenge}/2020_03`, { info })
  restarted.database.write(`hallOfFame/${challenge}/2020_03`, null)
  await restarted.close()

  restarted = await startCloud({ dataFolder })
  const months = restarted.database.read(`hallOfFame/${challenge}`) as Record<string, object>
  await restarted.close()
  fs.rmSync(dataFolder, { recursive: true })
  expect(months['2020_03']).toEqual({ kora: { data: info.kora }, liam: { data: info.liam } })
  expect(months).not.toHaveProperty(monthKey(Date.now()))
})

test.each([
  ['/legal/faq', 'en', 'de'],
  ['/legal/en/faq-ar/', 'en', 'ar'],
  ['/legal/en/faq/', 'fr-CA,en;q=0.5', 'fr'],
  ['/legal/en/faq-cz/', 'en', 'cs'],
  ['/legal/en/faq/', 'is', 'en'],
  ['/legal/en/faq/?language=constructor', 'is', 'en'],
])('the questions at %s, asked by a browser in "%s", have ten answers in "%s"', async (place, accepted, language) => {
  const text = await (await fetch(cloud.url + place, { headers: { 'Accept-Language': accepted } })).text()
  expect(text).toContain(`<html lang="${language}"`)
  expect(text.match(/<h2>/g)).toHaveLength(10)
})
