import fs from 'node:fs'
import path from 'node:path'
import { unzipSync } from 'fflate'
import { newFolder } from '../testFolder'
import { packTexts } from './packTexts'
import { moveTimes, readContent } from './readContent'

const DAY = 24 * 60 * 60 * 1000

test('moveTimes moves times and months of sample users to the present, and UTC midnight to local midnight', () => {
  const now = new Date(2030, 0, 5, 17, 30)
  const written = Date.UTC(2021, 1, 12)
  expect(
    moveTimes({ '2021_02': { Date: written - 3 * DAY }, '2020_12': [{ Score: 240, Date: written + 60_000 }] }, now),
  ).toEqual({
    '2030_01': { Date: new Date(2030, 0, 2).getTime() },
    '2029_11': [{ Score: 240, Date: new Date(2030, 0, 5, 0, 1).getTime() }],
  })
})

test('readContent moves the times of sample users, but not those of courses', () => {
  const { database, accounts, documents } = readContent(__dirname, new Date(2030, 0, 5))
  const users = database.users as Record<string, { user: { OnboardingTimestamp: number } }>
  const owners = Object.keys({ ...users, ...(database.registrations as object) })
  expect(accounts.map(({ uid }) => uid).sort()).toEqual(owners.sort())
  expect(new Date(users[accounts[0].uid].user.OnboardingTimestamp).getFullYear()).toBe(2029)
  expect(documents.Courses.DeutschBeginner).toMatchObject({ version: 3.7, lastModified: 1613129850486 })
})

test('packTexts replaces another checkout’s archive of texts, and leaves an up-to-date one alone', () => {
  const folder = newFolder()
  const archive = path.join(folder, 'Translations/texts.zip')
  fs.mkdirSync(path.dirname(archive))
  fs.writeFileSync(archive, 'of another checkout')
  const { languages } = packTexts(folder)
  expect(Object.keys(unzipSync(new Uint8Array(fs.readFileSync(archive))))).toHaveLength(languages.length)
  const { mtimeMs } = fs.statSync(archive)
  packTexts(folder)
  expect(fs.statSync(archive).mtimeMs).toBe(mtimeMs)
})
