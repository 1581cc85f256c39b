import { mkdirSync, mkdtempSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { after, afterEach, before } from 'node:test'
import type { Browser, BrowserContext, BrowserContextOptions, Page } from 'playwright-core'
import { type Cloud, startTemporaryCloud } from '../local-cloud/server'
import { bundleFolder, type Edition } from '../scripts/build.mts'
import { borrowApp } from './borrowApp'
import { ignoreEdits, launchBrowser, newDevice } from './browser'
import { type PageServer, startPageServer } from './pageServer'
import { cloudOfPhones, copyPhone, hasPhone } from './phones'
import { signIn } from './steps'

interface Options {
  edition?: Edition
  /** The app of a development server, which has the test pages beside it, in place of the built one. */
  isDeveloped?: boolean
  /** Learners are told of the goals that they reach. These popups would lie over what most tests look for. */
  tellsGoals?: boolean
}

/** In a page: both what can be set and what can't. Frames are told their time by the latter. */
function advanceClocks(ms: number) {
  const { now } = Date
  const elapsed = performance.now.bind(performance)
  const nextFrame = requestAnimationFrame.bind(window)
  Date.now = () => now() + ms
  window.Date = new Proxy(Date, {
    construct(Original, given) {
      return Reflect.construct(Original, given.length > 0 ? given : [Date.now()])
    },
  })
  performance.now = () => elapsed() + ms
  window.requestAnimationFrame = (draw) => nextFrame((time) => draw(time + ms))
}

interface Account {
  uid: string
  email: string
  password: string
}

export type ServedApp = ReturnType<typeof serveApp>

/**
 * The built app with a cloud of its own, in a real browser, for the tests of one file. `open` returns a page of a
 * device without learners.
 */
export function serveApp({ edition = 'quorvo', isDeveloped = false, tellsGoals = false }: Options = {}) {
  let browser: Browser
  let cloud: Cloud
  let pages: PageServer | undefined
  let borrowed: Awaited<ReturnType<typeof borrowApp>> | undefined
  let passed = 0
  const { APP_SERVER } = process.env
  const beginning = edition === 'quorvo' && !isDeveloped && !APP_SERVER ? cloudOfPhones : undefined
  const devices = new Set<BrowserContext>()
  /** The learners whose phone is open. */
  const users = new Set<string>()
  /** By learner, the uploads of which their phone knows. */
  const uploads = new Map<string, unknown>()
  const copies = mkdtempSync(join(tmpdir(), 'phones-'))

  before(async () => {
    cloud = await startTemporaryCloud({ appFolder: bundleFolder('web', edition), beginning })
    if (!tellsGoals) cloud.database.write('MilestonesV2', null)
    const records = cloud.database.read('users') as Record<string, { uploads?: unknown }>
    for (const [uid, record] of Object.entries(records)) uploads.set(uid, record.uploads ?? null)
    if (isDeveloped && !APP_SERVER) pages = await startPageServer()
    const server = APP_SERVER ?? pages?.url
    if (server) borrowed = await borrowApp(server, cloud.url, edition)
    browser = await launchBrowser()
  })
  afterEach(async (test) => {
    // The types of Node 20 lack `passed`.
    if ((test as { passed?: boolean }).passed === false) await takePictures(test.name)
    await Promise.all([...devices].map((device) => device.close()))
  })
  after(async () => {
    // Missing when `before` has failed. The cloud has to end all the same, or the run never does.
    await browser?.close()
    borrowed?.close()
    await pages?.close()
    await cloud.close()
    // A browser still writes when it says that it has closed.
    await rm(copies, { recursive: true, maxRetries: 10 })
  })

  /** Shows what each device was left with when a test failed. */
  async function takePictures(test: string) {
    mkdirSync('.looks', { recursive: true })
    const pages = [...devices].flatMap((device) => device.pages())
    for (const [index, page] of pages.entries()) {
      const path = `.looks/failed-${test.replace(/\W+/g, '-')}-${index + 1}.png`
      await page.screenshot({ path, timeout: 10_000 }).then(
        () => console.log(`A device at the failure: ${path}`),
        () => {},
      )
    }
  }

  async function openOn(device: BrowserContext) {
    devices.add(device)
    device.on('close', () => devices.delete(device))
    if (borrowed) await ignoreEdits(device)
    await device.addInitScript(advanceClocks, passed)
    const page = device.pages()[0] ?? (await device.newPage())
    page.setDefaultTimeout(60_000)
    if (borrowed) page.setDefaultNavigationTimeout(180_000)
    await page.goto('/')
    return page
  }
  const open = async (options: BrowserContextOptions = {}): Promise<Page> =>
    openOn(await newDevice(browser, borrowed?.url ?? cloud.url, options))

  async function openPhone({ uid }: Account, options?: BrowserContextOptions) {
    if (!beginning || !hasPhone(uid) || users.has(uid)) return
    users.add(uid)
    const phone = await copyPhone(uid, mkdtempSync(join(copies, 'phone-')), cloud.url, options)
    phone.on('close', () => users.delete(uid))
    // Forget what it has uploaded in earlier tests.
    cloud.database.write(`users/${uid}/uploads`, uploads.get(uid))
    const page = await openOn(phone)
    await page.getByRole('tablist', { includeHidden: true }).waitFor()
    return page
  }

  return {
    url: () => cloud.url,
    /** The cloud's database, past its rules. */
    database: () => cloud.database,
    open,
    /** A device on which this learner has signed in: their phone or, while that is open, a new one. */
    async openAs(learner: Account, options?: BrowserContextOptions): Promise<Page> {
      const phone = await openPhone(learner, options)
      if (phone) return phone
      const page = await open(options)
      await signIn(page, learner)
      return page
    },
    now: () => cloud.now(),
    /** So much time is over at once, by the clocks of the cloud and of every device. Timers and animations just go on. */
    async passTime(ms: number) {
      passed += ms
      cloud.advanceClock(ms)
      const advance = async (context: BrowserContext) => {
        await context.addInitScript(advanceClocks, ms)
        await Promise.all(context.pages().map((page) => page.evaluate(advanceClocks, ms)))
      }
      await Promise.all([...devices].map(advance))
    },
  }
}
