import assert from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { test } from './browserTest'

const app = serveApp()
const [anna] = sampleAccounts()

const rows: { Word: string; Package: number; Transen: string }[] = JSON.parse(
  readFileSync('local-cloud/content/files/Words/Deutsch/Beginner.json', 'utf8'),
)

test('the demo plays a whole package of words without an account, and repeats the wrong ones', async () => {
  const page = await app.openAs(anna)
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click()
  const choose = async (list: string, option: string) => {
    await press(list)
    await press(option)
  }
  await page.getByRole('tab', { name: 'Profile', exact: true }).click()
  await press('Settings')
  await press('Change user')
  await page.getByRole('link', { name: 'Demo' }).press('Enter')

  await page.getByText('Deutsch Beginner').waitFor()
  await choose('Exercise type', 'Translation given choose word')
  await choose('Package number', '40')
  await press('Start')
  await page.getByRole('dialog', { name: "You don't have the image" }).getByRole('button').click()
  await choose('Package number', '1')
  await press('Start')

  const words = rows.filter((row) => row.Package === 1)
  for (const [index, { Word, Transen }] of [...words, words[0]].entries()) {
    await page.getByText(Transen, { exact: true }).waitFor()
    const options = page.getByRole('button').filter({ visible: true })
    if (index === 0) {
      const labels = await options.allInnerTexts()
      const wrong = words.find((other) => other.Word !== Word && labels.includes(other.Word))
      assert.ok(wrong)
      await press(wrong.Word)
    }
    await press(Word)
    await press('Next')
  }
  await press('Start')
  await page.getByText(words[0].Transen, { exact: true }).waitFor()
})
