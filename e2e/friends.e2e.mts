import assert from 'node:assert/strict'
import { test } from 'node:test'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import type { TextKey } from '../src/texts/texts'
import { serveApp } from './app'
import { signIn, wordsOf } from './steps'

const app = serveApp()
const [anna, ben, , david] = sampleAccounts()

async function press(page: Page, key: TextKey) {
  const word = await wordsOf(page)
  await page
    .getByRole('button', { name: word(key), exact: true })
    .last()
    .click()
}

const friendsOf = ({ uid }: { uid: string }) => Object.keys((app.database().read(`friends/${uid}`) ?? {}) as object)
const openProfile = (page: Page) => page.getByRole('tab').last().click()

test('a shared link makes friends of two people at once, and once', async () => {
  const page = await app.open()
  await signIn(page, anna)
  await openProfile(page)
  await press(page, 'BUTTON__SHOW_FRIENDS')
  await press(page, 'BUTTON__ADD_FRIEND')
  const shared = await page.getByRole('dialog').innerText()
  const link = new URL(shared.match(/https?:\S+/)?.[0] ?? '')
  await press(page, 'GLOBAL__OK')

  const other = await app.open()
  await signIn(other, david)
  await other.goto(`/${link.search}`)
  await other.getByText('Anna is now your Quorvo friend.').waitFor()
  await page.getByText('New friend!').waitFor()
  await press(page, 'BUTTON__NOT_NOW')
  await page.getByRole('button', { name: 'David', exact: true }).waitFor()

  await press(other, 'BUTTON__DO_NOT_INVITE')
  await other.reload()
  await openProfile(other)
  await other.getByRole('button', { name: 'Anna', exact: true }).waitFor()
  assert.deepEqual([friendsOf(anna).sort(), friendsOf(david)], [[ben.uid, david.uid].sort(), [anna.uid]])
})
