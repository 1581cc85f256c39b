import assert from 'node:assert/strict'
import type { Page } from 'playwright-core'
import { test } from './browserTest'
import type { cloud as actions } from './pages/cloud'
import { serveTestPage } from './serveTestPage'

declare const cloud: typeof actions

const pages = serveTestPage('cloud')

async function accountAfterReload(page: Page) {
  await page.reload()
  await page.waitForFunction(() => typeof cloud !== 'undefined')
  return page.evaluate(() => cloud.getAccount())
}

test('an account made in one browser outlasts a reload, and brings its courses to another browser', async () => {
  const mail = `${Date.now()}@example.com`
  const first = await pages.openElsewhere()
  const uid = await first.evaluate((mail) => cloud.onboard(mail, 'a secret'), mail)
  assert.equal(await accountAfterReload(first), uid)

  const second = await pages.openElsewhere()
  assert.equal(await second.evaluate(() => cloud.getAccount()), undefined)
  assert.deepEqual(await second.evaluate((mail) => cloud.restore(mail, 'a secret'), mail), {
    courses: ['English B1'],
    score: 12,
  })
})

test('two windows of one browser can have different users', async () => {
  const windows = [await pages.open(), await pages.open()]
  const uids: string[] = []
  for (const page of windows)
    uids.push(
      await page.evaluate((mail) => cloud.onboard(mail, 'a secret'), `window-${uids.length}-${Date.now()}@b.de`),
    )
  assert.notEqual(uids[0], uids[1])
  for (const [index, page] of windows.entries()) assert.equal(await accountAfterReload(page), uids[index])
})

test('a profile picture is made small, uploaded, and read by another device', async () => {
  const mail = `picture-${Date.now()}@example.com`
  const device = await pages.openElsewhere()
  const uid = await device.evaluate((mail) => cloud.onboard(mail, 'a secret'), mail)
  const picture = `Users/${uid}/profile-picture.jpg`
  await device.evaluate(async (picture) => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 1000, height: 800 })
    canvas.getContext('2d')?.fillRect(0, 0, 500, 500)
    const blob = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve))
    await cloud.storage.uploadImage(URL.createObjectURL(blob as Blob), picture)
  }, picture)

  const other = await pages.openElsewhere()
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
