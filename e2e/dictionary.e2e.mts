import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { test } from './browserTest'
import { until } from './steps'

const app = serveApp()
const [anna] = sampleAccounts()

const button = (page: Page, name: string | RegExp) =>
  page.getByRole('button', { name, exact: typeof name === 'string' }).last()

async function openTab(page: Page, name: string) {
  await page.getByRole('tab', { name, exact: true }).click()
}

async function openDictionary() {
  const page = await app.openAs(anna)
  await openTab(page, 'Dictionary')
  return page
}

async function openSense(page: Page, word: string, meaning: string) {
  await page.getByLabel('Search...').fill(word)
  await button(page, new RegExp(`^${word}`)).waitFor()
  await page
    .getByRole('button', { name: new RegExp(`^${word}`) })
    .first()
    .click()
  await page.getByRole('button').filter({ hasText: meaning }).last().click()
}

const chip = (page: Page, language: string) => page.getByLabel(`Remove from practice: ${language}`)

test('a word from the dictionary can be trained, and removed on another device', async () => {
  const page = await openDictionary()
  await openSense(page, 'penguin', 'Pinguin')
  await button(page, 'Play').click()
  await page.locator('img[src*="/stored/cache/dictionary/"]').waitFor()
  await button(page, 'Add to practice').click()
  await chip(page, 'German').waitFor()
  await until(() => JSON.stringify(app.database().read(`users/${anna.uid}/Courses`))?.includes('Pinguin'))

  const other = await openDictionary()
  await openSense(other, 'penguin', 'Pinguin')
  await chip(other, 'German').waitFor()

  // The new course stands among the others, and its word is asked for like theirs.
  await page.getByRole('tab').first().click()
  await button(page, /^German/).click()
  await button(page, /^German Personal/).click()
  await button(page, 'Start training').click()
  await button(page, "Let's go").click()
  await page.getByText('Pinguin').filter({ visible: true }).first().waitFor()

  await chip(other, 'German').click()
  await chip(other, 'German').waitFor({ state: 'detached' })
  // A start that has to wait too long for the cloud goes on without it, and the next one knows.
  await until(async () => {
    await page.reload()
    await openTab(page, 'Dictionary')
    await openSense(page, 'penguin', 'Pinguin')
    const isOpen = button(page, 'Add to practice').waitFor({ timeout: 10_000 })
    return isOpen.then(
      () => true,
      () => false,
    )
  })
  assert.equal(await chip(page, 'German').count(), 0)

  // The course has no words left, and says where there are some.
  await openTab(page, 'My courses')
  await button(page, 'Dictionary').click()
  await button(page, 'Add to practice').waitFor()
})

test('removing one of two meanings keeps the word’s flag in the dictionary', async () => {
  const page = await openDictionary()
  for (const meaning of ['Ufer', 'Reihe']) {
    await openSense(page, 'bank', meaning)
    await button(page, 'Add to practice').click()
    await chip(page, 'German').waitFor()
    await button(page, 'Close').click()
  }
  await openSense(page, 'bank', 'Reihe')
  await chip(page, 'German').click()
  await chip(page, 'German').waitFor({ state: 'detached' })
  await button(page, 'Back').click()
  await page.getByText('Wikipedia').waitFor()
  await page.waitForTimeout(500) // a second press at once doesn't count
  await button(page, 'Back').click()
  const row = page.getByRole('button', { name: /^bank/ }).first()
  await row.locator('img').nth(1).waitFor()
})

test('a text typed in the dictionary is also searched in the glossary', async () => {
  const page = await openDictionary()
  await page.getByLabel('Search...').fill('brick')
  await page.getByRole('tab', { name: 'Glossary' }).click()
  await page.getByText('der Ziegelstein').waitFor()
  assert.equal(await page.getByText('der Beton', { exact: true }).count(), 0)

  // The way back closes the list of glossaries, and leads nowhere else.
  await page.getByRole('button', { expanded: false }).last().click()
  const list = page.getByRole('dialog').filter({ has: page.getByRole('option') })
  await list.waitFor()
  await page.goBack()
  await list.waitFor({ state: 'detached' })
  await page.getByRole('button', { expanded: false }).last().click()
})

test('a text from another app opens its only meaning, and a word added there appears in the app', async () => {
  const page = await openDictionary()
  const extension = await page.context().newPage()
  extension.setDefaultTimeout(60_000)
  await extension.goto('/look-up?text=Känguru')
  await button(extension, 'Add to practice').click()
  await button(extension, 'English').click()
  await chip(extension, 'English').waitFor()
  // Its course is new. The app makes it on return to the foreground.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  await button(extension, 'Close').click()

  await openSense(page, 'kangaroo', 'Känguru')
  await chip(page, 'English').waitFor()
  await page.getByRole('tab').first().click()
  await button(page, 'German 1 - Beginner').click()
  await button(page, /^English Personal/).waitFor()
})

test('a new language of the app is searched at once, and a glossary without it lists its own languages', async () => {
  const page = await openDictionary()
  await openTab(page, 'Profile')
  for (const name of ['Settings', 'Profile', 'English', 'Français', 'Yes']) await button(page, name).click()
  await page.getByText('Choisis ta langue maternelle').waitFor()
  await button(page, /^(Back|Retour)$/).click()
  await openTab(page, 'Dictionnaire')
  await page.getByLabel('Recherche').fill('maison')
  await button(page, /^maison/).waitFor()
  await page.getByRole('tab', { name: 'Glossaire' }).click()
  await page.getByText('Allemand, Anglais, Arabe').waitFor()
  app.database().write(`users/${anna.uid}/user/Locale`, 'en')
})
