import assert from 'node:assert/strict'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { after, before, test } from 'node:test'
import type { Browser } from 'playwright-core'
import { startCloud } from '../local-cloud/server'
import { startMetro } from '../scripts/metro.mts'
import { launchBrowser, phone } from './browser'
import type { cloud as actions } from './pages/cloud'
import { openPage } from './testPage'

declare const cloud: typeof actions

const dataFolder = mkdtempSync(join(tmpdir(), 'app-cloud-'))
let browser: Browser
let server: { url: string; close(): void }

before(async () => {
  // DEV_SERVER names one that runs already, with a cloud of its own.
  const { DEV_SERVER } = process.env
  if (DEV_SERVER) {
    server = { url: DEV_SERVER, close() {} }
  } else {
    const ownCloud = await startCloud({ dataFolder })
    const metro = await startMetro({ cloudUrl: ownCloud.url })
    server = { url: metro.url, close: () => [metro, ownCloud].map((each) => each.close()) }
  }
  browser = await launchBrowser()
})
after(async () => {
  await browser?.close()
  server?.close()
  rmSync(dataFolder, { recursive: true, force: true })
})

async function openDevice() {
  // Test pages come from the test itself, and the browser would keep such a page from the cloud of this machine.
  const context = await browser.newContext({ ...phone, permissions: ['local-network-access'] })
  await context.addInitScript('window.__name = (named) => named')
  const page = await context.newPage()
  await openPage(page, server.url, 'cloud')
  return page
}

test('an account made in one browser outlasts a reload, and brings its courses to another browser', async () => {
  const mail = `${Date.now()}@example.com`
  const first = await openDevice()
  const uid = await first.evaluate((mail) => cloud.onboard(mail, 'a secret'), mail)
  await first.reload()
  await first.waitForFunction(() => typeof cloud !== 'undefined')
  assert.equal(await first.evaluate(() => cloud.getAccount()), uid)

  const second = await openDevice()
  assert.equal(await second.evaluate(() => cloud.getAccount()), undefined)
  assert.deepEqual(await second.evaluate((mail) => cloud.restore(mail, 'a secret'), mail), {
    courses: ['English B1'],
    score: 12,
  })
})

test('a profile picture is made small, uploaded, and read by another device', async () => {
  const mail = `picture-${Date.now()}@example.com`
  const device = await openDevice()
  const uid = await device.evaluate((mail) => cloud.onboard(mail, 'a secret'), mail)
  const picture = `Users/${uid}/profile-picture.jpg`
  await device.evaluate(async (picture) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1000, height: 800 })
    canvas.getContext('2d')?.fillRect(0, 0, 500, 500)
    const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
    await cloud.storage.uploadImage(URL.createObjectURL(blob as Blob), picture)
  }, picture)

  const other = await openDevice()
  await other.evaluate((mail) => cloud.onboard(`other-${mail}`, 'a secret'), mail)
  const size = await other.evaluate(async (picture) => {
    const shares: number[] = []
    await cloud.storage.downloadFile(picture, '/picture.jpg', (share) => shares.push(share))
    const image = new Image()
    image.src = cloud.files.addressOf('/picture.jpg')
    await image.decode()
    return [image.naturalWidth, image.naturalHeight, shares.at(-1)]
  }, picture)
  assert.deepEqual(size, [500, 400, 1])
  assert.equal(await other.evaluate(() => cloud.storage.getMetadata('Users/nobody/profile-picture.jpg')), undefined)
})
