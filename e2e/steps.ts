import type { Page } from 'playwright-core'

/** Signs in on a device without users, from the first screen to the tabs. */
export async function signIn(page: Page, { email, password }: { email: string; password: string }) {
  await page.getByTestId('start-login').click({ timeout: 30_000 })
  await page.getByTestId('login-mail').fill(email)
  await page.getByTestId('login-password').fill(password)
  await page.getByTestId('login-submit').click()
  await page.getByTestId('tab-bar').waitFor({ timeout: 60_000 })
}
