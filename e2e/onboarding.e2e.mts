import assert from 'node:assert/strict'
import { test } from 'node:test'
import type { Page } from 'playwright-core'
import { serveApp } from './app'

const app = serveApp()

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click()

/** From the first screen to the name, with the languages that the app proposes. */
async function openProfile(page: Page, name: string) {
  await press(page, "I'm new here")
  await press(page, 'Continue')
  await page.getByLabel('Name', { exact: true }).fill(name)
}

test('a new learner gets to a first training, stays after a reload, and adds a course', async () => {
  const page = await app.open()
  await openProfile(page, 'Ko.ra')

  // Without a connection nothing is lost, and a second try works.
  await page.context().setOffline(true)
  await press(page, 'Continue')
  const alert = page.getByRole('dialog', { name: 'Error' })
  await alert.getByRole('button', { name: 'OK' }).click()
  await page.context().setOffline(false)
  await press(page, 'Continue')

  await press(page, /^Choose a course/)
  await press(page, 'German 1 - Beginner')
  await press(page, 'Download')
  await page.getByText('Hi Kora!').waitFor()
  await press(page, 'Start course')
  await page.getByText('Start learning').waitFor()

  await page.reload()
  // The list of courses is there before the home is, beside the window.
  await page.getByRole('button', { name: 'Start training' }).waitFor()
  await press(page, 'German 1 - Beginner')
  await press(page, /Add a new course/)
  // Only English is left: the learner has the German course.
  const languages = page.getByRole('button', { name: /^(German|English)$/ })
  await languages.first().waitFor()
  assert.deepEqual(await languages.allInnerTexts(), ['English'])
  await languages.click()
  await press(page, /English/)
  await press(page, 'Download')
  await page.getByText('Animals and plants').waitFor()
})
