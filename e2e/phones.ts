import { existsSync, readFileSync, writeFileSync } from 'node:fs'
import { cp } from 'node:fs/promises'
import { join } from 'node:path'
import { type BrowserContextOptions, chromium } from 'playwright-core'
import { startCloud } from '../local-cloud/server'
import { bundleFolder } from '../scripts/build.mts'
import { sampleAccounts } from '../scripts/cloud.mts'
import { launchOptions, phone } from './browser'
import { signIn, waitForFiles } from './steps'

// Phones on which sample learners have signed in already, and the cloud as it was then. PHONES names their folder:
// `npm test` makes them once for all files. Each file takes copies.

const { PHONES = '' } = process.env
const cloudIn = (folder: string) => join(folder, 'cloud')
/** Written when all the others are there. */
const addressIn = (folder: string) => join(folder, 'address')
/** What a file's cloud has to begin with, so that it knows the phones; nothing where there are none. */
export const cloudOfPhones = PHONES && existsSync(addressIn(PHONES)) ? cloudIn(PHONES) : undefined

/** A browser of its own, whose user's folder is the phone. It finds the cloud at whatever address it knew first. */
function openPhone(folder: string, cloudUrl: string, firstUrl: string, options: BrowserContextOptions = {}) {
  const rule = `--host-resolver-rules=MAP ${new URL(firstUrl).host} ${new URL(cloudUrl).host}`
  const { args, ...others } = launchOptions()
  return chromium.launchPersistentContext(folder, {
    ...{ ...others, args: [...args, rule] },
    ...{ ...phone, locale: 'en-GB', baseURL: firstUrl, ...options },
  })
}

export async function makePhones(folder: string) {
  const cloud = await startCloud({ dataFolder: cloudIn(folder), appFolder: bundleFolder('web', 'quorvo') })
  // Goals come with the next start, where the cloud has any.
  cloud.database.write('MilestonesV2', null)
  const learners = sampleAccounts().filter(({ email }) => /^(anna|ben|david)@/.test(email))
  const make = async ({ uid, email, password }: (typeof learners)[0]) => {
    const device = await openPhone(join(folder, uid), cloud.url, cloud.url)
    const [page] = device.pages()
    await page.goto('/')
    await signIn(page, { email, password })
    await waitForFiles(page)
    await device.close()
  }
  await Promise.all(learners.map(make))
  await cloud.close()
  writeFileSync(addressIn(folder), cloud.url)
}

export const hasPhone = (uid: string) => existsSync(join(PHONES, uid))

/** A copy of this learner's phone, as it was after the login, in an empty folder. */
export async function copyPhone(uid: string, folder: string, cloudUrl: string, options?: BrowserContextOptions) {
  await cp(join(PHONES, uid), folder, { recursive: true })
  return openPhone(folder, cloudUrl, readFileSync(addressIn(PHONES), 'utf8'), options)
}
