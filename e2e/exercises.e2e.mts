import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { test } from './browserTest'
import { reported, reports, serveExercises } from './exercisePage'
import { button, until } from './steps'

const play = serveExercises()

async function drag(page: Page, distance: number) {
  await page.mouse.move(300, 240)
  await page.mouse.down()
  await page.mouse.move(300 + distance, 240, { steps: 5 })
  await page.mouse.up()
}

test('a solved card turns, and only a long drag throws it out', async () => {
  const page = await play('type=solved&word=apple')
  await button(page, 'Right').click()
  await drag(page, -150)
  await button(page, 'Next').waitFor()
  assert.equal(await button(page, 'Right').count(), 0)
  await drag(page, -50)
  await drag(page, 100)
  await page.waitForTimeout(400)
  assert.equal(await reports(page), 'right')
  await drag(page, -51)
  await reported(page, 'right, completed')
  await button(page, 'Right').waitFor()
})

test('a card fills the screen after the window has become higher', async () => {
  const page = await play('type=0&word=apple&silent')
  const next = button(page, 'Next')
  await next.waitFor()
  await page.setViewportSize({ width: 390, height: 1000 })
  await until(async () => {
    const card = (await page.locator('[style*=perspective]').boundingBox()) ?? { y: 0, height: 0 }
    return card.y + card.height + 16 === (await next.boundingBox())?.y
  })
})

test('exercises with dragging can be solved by keyboard alone', async () => {
  const page = await play('type=6&word=apple&silent')
  const focused = () => page.evaluate(() => document.activeElement?.getAttribute('aria-label') ?? '')
  const press = (key: string) => page.keyboard.press(key)
  await page.getByRole('button', { pressed: false }).first().focus()
  for (let zone = 0, word = await focused(); word; ) {
    await press('Enter')
    for (let passed = 0; passed < zone; passed++) await press('Tab')
    assert.ok((await focused()).startsWith(`${word} → d`))
    await press('Enter')
    // On a wrong picture it is back where it was.
    const next = await focused()
    zone = next === word ? zone + 1 : 0
    word = next
  }
  await reported(page, 'right, completed')

  const parts = await play('type=12&word=pineapple&silent')
  while (!(await reports(parts)))
    // The last right one takes all of them away.
    for (const part of await parts.locator('[aria-pressed]').all())
      await part.press('Enter', { timeout: 2000 }).catch(() => {})
  await button(parts, 'Next').waitFor()
  await parts.keyboard.press('Enter')
  await reported(parts, 'right, completed')
})

test('a word can be dragged onto its picture even if the app has only the middle of the window', async () => {
  const page = await play('type=6&word=apple&silent')
  const meaning = page.getByText('der Apfel', { exact: true })
  const word = page.locator('[aria-pressed]').getByText('apple', { exact: true })
  await word.waitFor()
  // As on a phone that has been turned.
  await page.setViewportSize({ width: 1300, height: 844 })
  await page.addStyleTag({ content: 'body { width: 390px; margin: 0 auto; transform: translate(0) }' })
  await word.hover()
  await page.mouse.down()
  await meaning.hover({ force: true })
  await page.mouse.up()
  await meaning.waitFor({ state: 'detached' })
})

test('a picture that asks for a word is labelled with its translation, not with the answer', async () => {
  for (const type of ['19', '22', '23']) {
    const page = await play(`type=${type}&word=apple&silent`)
    await page.getByRole('img', { name: 'der Apfel', exact: true }).waitFor()
  }
})

test('a key that is held or meant for a popup answers no card', async () => {
  const page = await play('type=solved&word=apple&report&silent')
  await button(page, 'Right').click()
  await button(page, 'Feedback on the content').click()
  const popup = page.getByRole('dialog')
  await popup.waitFor()
  // Not to what lies around the card.
  await page.keyboard.press('Tab')
  await popup.locator('button:focus, textarea:focus').waitFor()
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  await popup.waitFor({ state: 'detached' })
  assert.equal(await reports(page), 'right, → NavigateablePopupCenter')

  const introduction = await play('type=0&word=apple&silent')
  await button(introduction, 'Next').waitFor()
  await introduction.keyboard.down('Enter')
  await reported(introduction, 'completed')
  for (let repeated = 0; repeated < 5; repeated++) {
    await introduction.waitForTimeout(200)
    await introduction.keyboard.down('Enter')
  }
  assert.equal(await reports(introduction), 'completed')

  const match = await play('type=6&word=apple&silent')
  const word = match.locator('[aria-pressed]').first()
  await word.focus()
  for (let pressed = 0; pressed < 4; pressed++) await match.keyboard.down('Enter')
  assert.equal(await word.getAttribute('aria-pressed'), 'true')
})

test('letters with accents are written with every browser’s keys', async () => {
  const page = await play(`type=15&word=apple&silent&row=${JSON.stringify({ Word: 'l’élève' })}`)
  await button(page, 'Check answer').waitFor()
  // After an accent, Chromium tells what the next key makes of it; Firefox tells the bare letter.
  const accented = [['Dead'], ['e', 'é'], ['l'], ['Dead'], ['Shift'], ['e', 'e'], ['v'], ['e']]
  for (const [key, made] of [['l'], ['Dead'], [' ', ' '], ...accented, ['Enter']]) {
    const tell = (type: string, key: string) =>
      page.locator('body').dispatchEvent(type, { key, bubbles: true, cancelable: true })
    await tell('keydown', key)
    if (made) await tell('keypress', made)
  }
  await reported(page, 'right')
})

test('all keys of a long text are on the screen', async () => {
  const Word = '我们明天早上八点在火车站前面见然后一起坐高铁去北京看望爷奶并参观故宫博物院'
  const page = await play(`type=15&word=apple&silent&row=${JSON.stringify({ Word })}`)
  await button(page, 'Check answer').waitFor()
  for (const key of [...Word, 'Delete']) {
    const { x, width } = (await button(page, key).boundingBox()) ?? { x: -1, width: 0 }
    assert.ok(x >= 0 && x + width <= (page.viewportSize()?.width ?? 0), key)
  }
})

test('the hint raises the next letter, and moves it only without `prefers-reduced-motion`', async () => {
  const page = await play('type=15&word=apple&silent')
  const key = button(page, 'a').locator('..')
  const heights = async () => {
    const seen = new Set<number | undefined>()
    for (let look = 0; look < 5; look++) {
      seen.add((await key.boundingBox())?.y)
      await page.waitForTimeout(50)
    }
    return [...seen]
  }
  const [rest] = await heights()
  await button(page, 'Info').click()
  await until(async () => (await heights()).length > 1)
  await page.emulateMedia({ reducedMotion: 'reduce' })
  await until(async () => {
    const [height, ...others] = await heights()
    return others.length === 0 && Number(height) < Number(rest)
  })
})

test('a new word shows its own picture, and a card whose files are missing can still be completed', async () => {
  const page = await play('type=0&word=apple')
  const picture = page.locator('img')
  await picture.waitFor()
  assert.match(String(await picture.getAttribute('src')), /stored\/documents\/English\/Beginner\/apple\.png$/)
  const missing = await play(`type=0&word=apple&row={"Picture":"/English/x.png","Soundfile":"/English/x.mp3"}`)
  await button(missing, 'Play').click()
  await button(missing, 'Next').click()
  await reported(missing, 'completed')
})

test('the latest word that was touched in a sentence is the one that gets explained', async () => {
  const page = await play('type=0&word=pineapple&silent')
  const asked: string[] = []
  let answerFirst = () => {}
  await page.route('**/api-dictionary-*', async (route) => {
    const headers = { 'access-control-allow-origin': '*', 'access-control-allow-headers': '*' }
    if (route.request().method() === 'OPTIONS') return route.fulfill({ status: 204, headers })
    const { word } = route.request().postDataJSON()
    asked.push(word)
    if (asked.length === 1) await new Promise<void>((resolve) => (answerFirst = resolve))
    const senses = [{ translations: { GERMAN: [`${word} 1`, 'x'] } }, { translations: { GERMAN: [`${word} 1`] } }]
    await route.fulfill({ json: { status: 'OK', response: { senses } }, headers }).catch(() => {})
  })
  await button(page, 'grow').click()
  await page.getByRole('progressbar').waitFor()
  await button(page, 'tree.').click()
  const explanation = page.getByText('tree 1', { exact: true })
  await explanation.waitFor()
  answerFirst()
  await page.waitForTimeout(200)
  assert.deepEqual(asked, ['grow', 'tree'])
  assert.equal(await page.getByText('grow 1').count(), 0)
  await explanation.click()
  assert.equal(await explanation.count(), 0)
})
