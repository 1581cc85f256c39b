import { readFileSync } from 'node:fs'
import { gzipSync, unzipSync } from 'fflate'
import type { Page, Request } from 'playwright-core'
import { startTemporaryCloud } from '../local-cloud/server'
import { launchBrowser, newDevice } from './browser'
import { openFirstCourse } from './courses.bench'
import { button, until } from './steps'

const FILES = 'local-cloud/content/files'
const ARCHIVES = ['Images', 'Sounds'].map((kind) => `${FILES}/${kind}/Deutsch/Packages/Beginner/Beginner.zip`)
const CLOUD = /^\/(v0|v1|identitytoolkit|securetoken)/

interface Row {
  Package: number
  Picture: string
  Soundfile: string
  SoundfileSentence: string
}

const words = readFileSync(`${FILES}/Words/Deutsch/Beginner.json`)
/** The pictures and sounds of the words from which a learner's first ones are taken. */
const firstFiles = (JSON.parse(words.toString()) as Row[])
  .filter((row) => row.Package === 1)
  .flatMap((row) => [row.Picture, row.Soundfile, row.SoundfileSentence])

/** The size of the least download: words and these files. */
function leastBytes() {
  const files = Object.assign({}, ...ARCHIVES.map((name) => unzipSync(new Uint8Array(readFileSync(name)))))
  return firstFiles.reduce((sum, name) => sum + files[name].length, gzipSync(words).length)
}

/** A slow network: archives come one after the other, and none after those that the first card needs. */
async function slowDown(page: Page) {
  const missing = new Set(firstFiles)
  let turn = Promise.resolve()
  await page.route(/\.zip\?alt=media/, (route) => {
    turn = turn.then(async () => {
      if (missing.size === 0) return
      const response = await route.fetch()
      for (const name of Object.keys(unzipSync(new Uint8Array(await response.body())))) missing.delete(name)
      await route.fulfill({ response })
    })
  })
}

/** The bytes that the cloud sends until a newcomer sees the first card and hears its word. */
async function countBytes(appFolder: string): Promise<number> {
  const cloud = await startTemporaryCloud({ appFolder })
  const browser = await launchBrowser()
  const page = await (await newDevice(browser, cloud.url, { storageState: undefined })).newPage()
  page.setDefaultTimeout(120_000)
  let bytes = 0
  let hasSound = false
  page.on('websocket', (socket) => socket.on('framereceived', ({ payload }) => (bytes += payload.length)))
  page.on('requestfinished', async (request: Request) => {
    const { pathname } = new URL(request.url())
    hasSound ||= pathname.endsWith('.mp3')
    const { responseBodySize } = await request.sizes()
    if (CLOUD.test(pathname)) bytes += responseBodySize
  })
  await slowDown(page)
  await page.goto('/')
  await openFirstCourse(page)
  await button(page, 'Download').click()
  await button(page, 'Start course').click()
  await button(page, "Let's go").click()
  await until(() => hasSound, 120_000)
  await browser.close()
  await cloud.close()
  return bytes
}

export async function benchFirstCard(appFolder: string) {
  const ratio = (await countBytes(appFolder)) / leastBytes()
  return [{ name: "bytes until a newcomer's first card and its sound, to the least that it takes", ratio, aim: 2.5 }]
}
