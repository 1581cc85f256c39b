import { after } from 'node:test'
import type { Browser, BrowserContext, BrowserContextOptions } from 'playwright-core'
import { ignoreEdits, launchBrowser, newDevice } from './browser'
import { openPage } from './openPage'
import { type PageServer, startPageServer } from './pageServer'

/** A test page (e2e/pages/<name>.tsx) for the tests of one file. */
export function serveTestPage(name: string) {
  let browser: Browser | undefined
  let server: PageServer | undefined
  let firstDevice: BrowserContext | undefined

  async function openOn(device: BrowserContext, query = '') {
    const page = await device.newPage()
    await openPage(page, (server as PageServer).url, name, query)
    return page
  }
  async function addDevice(options?: BrowserContextOptions) {
    server ??= await startPageServer()
    browser ??= await launchBrowser()
    const device = await newDevice(browser, server.url, options)
    await ignoreEdits(device)
    return device
  }

  after(async () => {
    await browser?.close()
    await server?.close()
  })

  return {
    /** Another window of the same device. */
    async open(query?: string) {
      firstDevice ??= await addDevice()
      return openOn(firstDevice, query)
    },
    openElsewhere: async (options?: BrowserContextOptions) => openOn(await addDevice(options)),
  }
}
