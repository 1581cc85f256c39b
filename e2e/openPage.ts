import { existsSync, readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'

/**
 * Opens a test page (e2e/pages/<name>.tsx) from a development server. These pages show parts of the app by
 * themselves; nothing of them is in the app's bundles.
 */
export async function openPage(page: Page, serverUrl: string, name: string, query = '') {
  if (!existsSync(`e2e/pages/${name}.tsx`)) throw new Error(`There is no test page e2e/pages/${name}.tsx`)
  const address = `${serverUrl}/e2e/pages/${name}.html`
  const script = `/e2e/pages/${name}.bundle?platform=web&dev=true&transform.engine=hermes`
  // What the app's own page says of its layout, its direction and touches.
  const [head] = readFileSync('public/index.html', 'utf8').match(/<style>.*?<\/script>/s) ?? []
  await page.route(`${address}**`, (route) =>
    route.fulfill({
      contentType: 'text/html',
      body: `<!DOCTYPE html><meta charset="utf-8">${head}<div id="root"></div><script src="${script}"></script>`,
    }),
  )
  // Functions that a test hands over to the page carry this call, which the compiler wraps around named ones.
  await page.addInitScript('window.__name = (named) => named')
  page.setDefaultTimeout(60_000)
  // The first page of a run waits for its bundle.
  page.setDefaultNavigationTimeout(180_000)
  await page.goto(address + query)
  await page.locator('#root > *').first().waitFor({ timeout: 60_000 })
}
