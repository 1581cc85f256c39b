import assert from 'node:assert/strict'
import { test } from 'node:test'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { signIn } from './steps'

const app = serveApp()

test('another course is chosen, walked from its topics to its words, and still there after a reload', async () => {
  const page = await app.open()
  const foreign: string[] = []
  page.context().on('request', (request) => {
    if (/^https?:/.test(request.url()) && !request.url().startsWith(app.url())) foreign.push(request.url())
  })
  const button = (name: string | RegExp) => page.getByRole('button', { name, exact: typeof name === 'string' })
  await signIn(page, sampleAccounts()[0])

  await button('Start training').waitFor()
  await page
    .getByText(/^German/)
    .last()
    .click()
  await button(/English/)
    .first()
    .click()
  await page.getByText('Animals and plants').last().click()
  await page.getByText('Wild animals').last().click()
  await button(/^bear/).waitFor()
  await button('Back').last().click()
  await page.getByText('Vegetables').last().waitFor()

  await page.reload()
  await page
    .getByText(/^English/)
    .last()
    .waitFor()
  // Animations, for one, look elsewhere for their player when they don't find it here.
  assert.deepEqual(foreign, [])
})
