import assert from 'node:assert/strict'
import { readFileSync } from 'node:fs'
import type { Locator, Page } from 'playwright-core'
import { test } from './browserTest'
import { reported, reports, serveExercises, touchesOf } from './exercisePage'
import { button, until } from './steps'

const play = serveExercises()

const rows: Record<string, string>[] = JSON.parse(
  readFileSync('local-cloud/content/files/Words/English/Beginner.json', 'utf8'),
)

interface Point {
  x: number
  y: number
}

const distance = (a: Point, b: Point) => Math.hypot(a.x - b.x, a.y - b.y)

async function middleOf(thing: Locator): Promise<Point> {
  const box = await thing.boundingBox()
  assert.ok(box)
  return { x: box.x + box.width / 2, y: box.y + box.height / 2 }
}

/** Moves a finger over the screen; `whileHeld` runs before it lets go. */
async function dragByTouch(page: Page, from: Point, to: Point, whileHeld = async () => {}) {
  const touch = await touchesOf(page)
  await touch('touchStart', from)
  for (const share of [0.1, 0.4, 0.7, 1])
    await touch('touchMove', { x: from.x + (to.x - from.x) * share, y: from.y + (to.y - from.y) * share })
  // A page hears of a move with its next frame.
  await page.evaluate(() => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))))
  await whileHeld()
  await touch('touchEnd')
}

async function dragByMouse(page: Page, from: Point, to: Point) {
  await page.mouse.move(from.x, from.y)
  await page.mouse.down()
  await page.mouse.move(to.x, to.y, { steps: 4 })
  await page.mouse.up()
}

for (const [language, column] of [
  ['de', 'Transde'],
  ['ar', 'Transar'],
])
  test(`words are dragged onto their pictures (${language})`, async () => {
    const page = await play(`type=6&silent&rest&word=apple&language=${language}`)
    const cards = page.getByRole('button')
    await cards.nth(3).waitFor()
    await page.waitForTimeout(400)
    const words = await cards.evaluateAll((found) => found.map((card) => card.getAttribute('aria-label') ?? ''))
    const zoneOf = (word: string) =>
      middleOf(page.getByText(rows.find(({ Word }) => Word === word)?.[column] ?? '', { exact: true }))

    const card = button(page, words[0])
    const start = await middleOf(card)
    const wrongZone = await zoneOf(words[1])
    await dragByTouch(page, start, wrongZone, async () => {
      assert.ok(distance(await middleOf(card), wrongZone) < 1, 'the card is under the finger')
    })
    // The card comes back.
    await until(async () => distance(await middleOf(card), start) < 1)

    for (const [index, word] of words.entries()) {
      const drag = index % 2 ? dragByMouse : dragByTouch
      await drag(page, await middleOf(button(page, word)), await zoneOf(word))
      await button(page, word).waitFor({ state: 'detached' })
    }
    assert.equal(await reports(page), '')
    await reported(page, 'right, completed')
  })

test('a word is put together by taps and drags, with a hint', async () => {
  const page = await play('type=12&silent&rest&course=Deutsch&language=en&word=der%20Schmetterling')
  await button(page, 'ling').click()
  await dragByTouch(page, await middleOf(button(page, 'd')), { x: 195, y: 450 })
  await button(page, 'Info').click()
  await button(page, 'er').click()
  // Two thumbs: the second one touches before the first one lets go, and leaves before it.
  const touch = await touchesOf(page)
  const first = { ...(await middleOf(button(page, 'Schmet'))), id: 0 }
  const second = { ...(await middleOf(button(page, 'ter'))), id: 1 }
  await touch('touchStart', first)
  await touch('touchStart', first, second)
  await touch('touchEnd', second)
  await touch('touchEnd')
  await button(page, 'ling').click()
  await reported(page, 'wrong, right')
  await button(page, 'Next').click()
  await reported(page, 'wrong, right, completed')
})

test('memory is played until all pairs are found', async () => {
  const page = await play('type=25&rest&word=apple')
  const cards = page.getByRole('button')
  const turn = async (place: number) => {
    await button(page, `${place + 1}`).click()
    return (await cards.nth(place).getAttribute('aria-label')) ?? ''
  }
  await page.waitForTimeout(400)
  const seen = new Map<string, number>()
  for (let place = 0; place < 8; place++) {
    const word = await turn(place)
    const twin = seen.get(word)
    seen.set(word, place)
    // The second card of an attempt is the twin where it is known, else the next one.
    const second = twin ?? ++place
    const other = await turn(second)
    if (other === word) continue
    const known = seen.get(other)
    seen.set(other, second)
    await button(page, `${second + 1}`).waitFor()
    if (known === undefined) continue
    await turn(known)
    await turn(second)
  }
  await reported(page, 'right, completed')
})
