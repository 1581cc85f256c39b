import assert from 'node:assert/strict'
import { test } from './browserTest'
import { reported, reports, serveExercises, touchesOf } from './exercisePage'
import { button } from './steps'

const play = serveExercises()

test('after the right one of four words was chosen, no other choice counts', async () => {
  const page = await play('type=2&silent&rest&word=apple')
  const options = page.getByRole('button')
  await button(page, 'apple').waitFor()
  const names = await options.allInnerTexts()
  assert.equal(names.length, 4)
  const [wrong, other] = names.filter((name) => name !== 'apple')
  await button(page, wrong).click()
  await button(page, wrong).click({ force: true })
  await button(page, 'apple').click()
  // Unless the card has turned already
  for (const name of ['apple', other])
    await button(page, name)
      .click({ force: true, timeout: 1000 })
      .catch(() => {})
  await button(page, 'Next').click()
  await reported(page, 'wrong, right, completed')
})

test('where one answer ends the card, a wrong one is reported after a second', async () => {
  const page = await play('type=1&silent&rest&mode=oneShot&word=apple')
  const right = button(page, 'der Apfel')
  await right.waitFor()
  const names = await page.getByRole('button').allInnerTexts()
  const started = Date.now()
  await button(page, names.find((name) => name !== 'der Apfel') ?? '').click()
  await right.click()
  assert.equal(await reports(page), '')
  await reported(page, 'wrong')
  assert.ok(Date.now() - started >= 1000)
  await page.waitForTimeout(600)
  await right.click()
  await reported(page, 'wrong, right')
  await page.waitForTimeout(700)
  assert.equal(await button(page, 'Next').count(), 0)
})

test('a sound has to be confirmed after choosing it, and a wrong one can’t be chosen again', async () => {
  const page = await play('type=4&rest&word=apple')
  const confirm = button(page, 'Confirm')
  assert.ok(await confirm.isDisabled())
  let attempts = 0
  while (!(await reports(page))?.endsWith('right')) {
    const option = button(page, `${++attempts}`)
    await option.click()
    await confirm.click()
    if (!(await reports(page))?.endsWith('wrong')) continue
    assert.ok(await option.isDisabled())
    assert.ok(await confirm.isDisabled())
  }
  await button(page, 'Next').click()
  await reported(page, `${'wrong, '.repeat(attempts - 1)}right, completed`)
})

test('a word can be written with a computer’s keys, and with overlapping fingers', async () => {
  const page = await play('type=15&silent&rest&word=apple')
  await button(page, 'Check answer').waitFor()
  await page.keyboard.type('appl1e')
  await page.keyboard.press('Backspace')
  await page.keyboard.press('Enter')
  await button(page, 'Try again').click()
  assert.equal(await reports(page), 'wrong')

  await page.waitForTimeout(350)
  const touch = await touchesOf(page)
  const points = await Promise.all(
    [...'apple'].map(async (char, id) => {
      const box = await button(page, char).boundingBox()
      assert.ok(box)
      return { x: box.x + box.width / 2, y: box.y + box.height / 2, id }
    }),
  )
  const [a, p, again, l, e] = points
  await touch('touchStart', a)
  await touch('touchStart', a, p)
  await touch('touchEnd', p)
  await touch('touchEnd')
  await touch('touchStart', again)
  await touch('touchStart', again, l)
  await touch('touchEnd')
  await touch('touchStart', e)
  await touch('touchEnd')
  await page.getByText('apple', { exact: true }).waitFor()
  await button(page, 'Check answer').click()
  await button(page, 'Next').click()
  await reported(page, 'wrong, right, completed')
})

test('the base form in a sentence isn’t reported as wrong, and "Show answer" shows the form that fits', async () => {
  const row = { Word: 'child', Phrase: 'We help the #children#.', PhraseWord: 'children', LinguistikContext: 'plural' }
  const page = await play(`type=10&silent&rest&word=apple&row=${encodeURIComponent(JSON.stringify(row))}`)
  await button(page, 'Check answer').waitFor()
  await page.keyboard.type('child')
  await page.keyboard.press('Enter')
  await page.getByText('Use: plural').waitFor()
  assert.equal(await reports(page), '')
  await button(page, 'Try again').click()
  await button(page, 'Check answer').waitFor()
  await page.keyboard.type('chi')
  await button(page, 'Show answer').click()
  await page.getByText('children', { exact: true }).last().waitFor()
  await button(page, 'Next').click()
  await reported(page, 'wrong, revealed')
  await button(page, 'Next').click()
  await reported(page, 'wrong, revealed, completed')
})
