import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { sampleAccounts } from '../scripts/cloud.mts'
import { serveApp } from './app'
import { test } from './browserTest'
import { findLogin, makeMortal, signIn } from './steps'

const app = serveApp()
const anna = { email: 'anna@quorvo.example', password: 'quorvo123' }
const david = { email: 'david@anonymous.quorvo.example', password: 'quorvo123' }

/** The account that a mail address and a password lead to, asked of the cloud itself. */
async function accountOf(email: string, password: string): Promise<string | undefined> {
  const address = `${app.url()}/identitytoolkit.googleapis.com/v1/accounts:signInWithPassword`
  const response = await fetch(address, { method: 'POST', body: JSON.stringify({ email, password }) })
  return (await response.json()).localId
}

const press = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click()
const mailField = (page: Page) => page.getByRole('textbox', { name: 'Email address' })
const passwordField = (page: Page) => page.locator('input[type=password]')
/** The alert with this title, once it has been answered. */
async function answer(page: Page, title: string, button = 'OK') {
  await page.getByRole('dialog', { name: title }).getByRole('button', { name: button, exact: true }).click()
}

async function openLogin() {
  const page = await app.open()
  await (await findLogin(page)).click({ timeout: 60_000 })
  return page
}

/** From the profile to the end of the form, whose last field is sent with the Enter key. */
async function register(page: Page, email: string, password: string) {
  await page.getByRole('tab').last().click()
  await press(page, 'Settings')
  await press(page, 'Register')
  await press(page, 'Register with email')
  await mailField(page).fill(` ${email} `)
  await mailField(page).press('Enter')
  // Going back to the address clears the password.
  await passwordField(page).fill('mistyped')
  await press(page, 'Back')
  await mailField(page).press('Enter')
  assert.equal(await passwordField(page).inputValue(), '')
  await passwordField(page).fill(password)
  await passwordField(page).press('Enter')
}

test('a wrong password and an unknown address are explained, and the form keeps the address', async () => {
  const page = await openLogin()
  await mailField(page).fill(anna.email)
  await mailField(page).press('Enter')
  await page.keyboard.type('wrong password')
  await page.keyboard.press('Enter')
  await answer(page, 'Wrong password')
  assert.equal(await mailField(page).inputValue(), anna.email)
  assert.equal(await passwordField(page).inputValue(), '')

  await mailField(page).fill('nobody@quorvo.example')
  await passwordField(page).fill('any password')
  await press(page, 'Login')
  await answer(page, 'User not found', 'Create new player')
  await page.getByText('Choose a language to learn').waitFor()
})

test('a login whose connection dies loads the courses once it is back', async () => {
  const page = await app.open()
  const line = await makeMortal(page)
  await page.reload()
  await (await findLogin(page)).click({ timeout: 60_000 })
  await mailField(page).fill(anna.email)
  await passwordField(page).fill(anna.password)
  // The line dies before the words are there.
  await page.context().route(
    /\/o\/[^?]*words/i,
    (route) => {
      line.die()
      return route.fallback()
    },
    { times: 1 },
  )
  await press(page, 'Login')
  await page.getByRole('button', { name: 'Choose another course' }).waitFor()
  line.revive()
  await page.getByRole('tablist').waitFor()
})

test('the link in a reset mail sets a new password', async () => {
  const page = await openLogin()
  await press(page, 'Reset Password')
  await mailField(page).fill('ben@quorvo.example')
  await mailField(page).press('Enter')
  await answer(page, 'Password reset link sent')

  const mailbox = await page.context().newPage()
  await mailbox.goto(`${app.url()}/outbox`)
  await mailbox.getByRole('link').click()
  await mailbox.getByLabel('New password').fill('a new password')
  await mailbox.getByRole('button').click()
  await mailbox.getByText('has been changed').waitFor()

  await mailField(page).fill('ben@quorvo.example')
  await passwordField(page).fill('a new password')
  await press(page, 'Login')
  await page.getByRole('tablist').waitFor({ timeout: 60_000 })
})

test('registering with the address of another account leads to its login', async () => {
  const page = await app.open()
  await signIn(page, david)
  await register(page, anna.email, anna.password)
  await press(page, 'Login')
  await page.getByRole('tablist').waitFor({ timeout: 60_000 })
  assert.ok(await accountOf(david.email, david.password))
})

test('an anonymous account becomes a mail account and keeps its id', async () => {
  const id = await accountOf(david.email, david.password)
  const page = await app.open()
  // Firefox offers to store the passwords of submitted forms alone.
  await page.evaluate(() => {
    const submitted: string[] = []
    Object.assign(window, { submitted })
    window.addEventListener('submit', ({ target }) =>
      submitted.push((target as HTMLElement).querySelector<HTMLInputElement>('[type=password]')?.value ?? ''),
    )
  })
  await signIn(page, david)
  await register(page, 'david@quorvo.example', 'my-own-password')
  await press(page, 'Not now')
  assert.deepEqual(await page.evaluate('submitted'), [david.password, 'my-own-password'])
  await press(page, 'Continue')
  await page.getByRole('button', { name: 'Change user', exact: true }).waitFor()
  assert.equal(await accountOf('david@quorvo.example', 'my-own-password'), id)
  assert.equal(await accountOf(david.email, david.password), undefined)

  await page.reload()
  await page.getByRole('tablist').waitFor({ timeout: 60_000 })
})

test('a password that was changed elsewhere opens the login, and going back shows the list of users', async () => {
  const page = await app.open()
  const cloud = `${app.url()}/identitytoolkit.googleapis.com/v1/accounts`
  const post = async (action: string, body: object) =>
    (await fetch(`${cloud}:${action}`, { method: 'POST', body: JSON.stringify(body) })).json()

  await signIn(page, anna)
  const { idToken } = await post('signInWithPassword', { ...anna, returnSecureToken: true })
  await post('update', { idToken, password: 'of-another-device', returnSecureToken: true })
  try {
    await page.reload()
    await passwordField(page).waitFor({ timeout: 30_000 })
    assert.equal(await mailField(page).inputValue(), anna.email)
    await press(page, 'Back')
    await page.getByRole('button', { name: 'Anna', exact: true }).waitFor()
  } finally {
    const again = await post('signInWithPassword', { email: anna.email, password: 'of-another-device' })
    await post('update', { idToken: again.idToken, password: anna.password, returnSecureToken: true })
  }
})

/** Makes a user with David's progress who never registered. */
async function makeVisitor(name: string) {
  const visitor = { email: `${name}@anonymous.quorvo.example`, password: 'a-password' }
  const signUp = `${app.url()}/identitytoolkit.googleapis.com/v1/accounts:signUp`
  await fetch(signUp, { method: 'POST', body: JSON.stringify(visitor) })
  const id = await accountOf(visitor.email, visitor.password)
  assert.ok(id)
  const { uid } = sampleAccounts().find(({ email }) => email === david.email) ?? {}
  const record = structuredClone(app.database().read(`users/${uid}`)) as { user: object }
  Object.assign(record.user, { FirebaseId: id, Provider: 'Anonymous' })
  app.database().write(`users/${id}`, record)
  return { ...visitor, id }
}

test('a registration that breaks off between address and password is finished by the next start', async () => {
  const [address, password] = ['dave@quorvo.example', 'another-password']
  const { id, ...visitor } = await makeVisitor('dora')
  const page = await app.open()
  await signIn(page, visitor)
  await page.route('**/accounts:update*', (route) =>
    route.request().postData()?.includes(address) ? route.continue() : route.abort(),
  )
  await register(page, address, password)
  await press(page, 'OK')
  assert.equal(await accountOf(address, password), undefined)

  await page.unroute('**/accounts:update*')
  await page.reload()
  await page.getByRole('tablist').waitFor({ timeout: 60_000 })
  assert.equal(await accountOf(address, password), id)
})

test('deleting an unregistered user needs a connection, and also deletes the account', async () => {
  const { id, ...visitor } = await makeVisitor('dina')
  const page = await app.open()
  await signIn(page, visitor)
  await page.getByRole('tab').last().click()
  await press(page, 'Settings')
  await press(page, 'Change user')
  await page.context().setOffline(true)
  await press(page, 'Delete David')
  await answer(page, 'Delete account', 'Delete')
  await page.getByRole('dialog', { name: 'Error' }).waitFor()
  assert.ok(await accountOf(visitor.email, visitor.password))

  await page.context().setOffline(false)
  await answer(page, 'Error', 'Try again')
  await page.getByRole('button', { name: 'David', exact: true }).waitFor({ state: 'detached' })
  assert.equal(await accountOf(visitor.email, visitor.password), undefined)
  assert.equal(app.database().read(`users/${id}`), null)
})
