import assert from 'node:assert/strict'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { before } from 'node:test'
import { zipSync } from 'fflate'
import type { Page } from 'playwright-core'
import { test } from './browserTest'
import { openPage } from './openPage'
import type { platform as adapters } from './pages/platform'
import { serveTestPage } from './serveTestPage'
import { until } from './steps'

declare const platform: typeof adapters

interface ServiceWorkerScope {
  registration: ServiceWorkerRegistration
  clients: { matchAll: () => Promise<unknown[]> }
  dispatchEvent: (event: Event) => boolean
  NotificationEvent: new (type: string, init: { notification: Notification }) => Event
}

const pages = serveTestPage('platform')
let page: Page

before(async () => {
  page = await pages.open()
})

test('the key-value store keeps entries of many MB, and tells other windows about changes', async () => {
  const other = await pages.open()
  const changed = other.evaluate(() => new Promise((resolve) => platform.keyValueStore.onForeignChange(resolve)))
  await page.evaluate(() => platform.keyValueStore.setItem('words', 'ü'.repeat(10_000_000)))
  assert.equal(await changed, 'words')
  assert.equal(await other.evaluate(async () => (await platform.keyValueStore.getItem('words'))?.length), 10_000_000)
  await other.close()
})

test('credentials can be read back, but are encrypted in the browser’s database', async () => {
  const [found, stored] = await page.evaluate(async () => {
    await platform.credentials.setCredentials('uid', 'zoe@example.org', 'secret'.repeat(500))
    const open = (name: string) =>
      new Promise<IDBDatabase>((resolve) => {
        const request = indexedDB.open(name)
        request.onsuccess = () => resolve(request.result)
      })
    const store = (await open('app-credentials')).transaction('entries').objectStore('entries')
    const values = await new Promise<object[]>((resolve) => {
      const request = store.getAll()
      request.onsuccess = () => resolve(request.result)
    })
    const bytes = values.flatMap((value) => ('secret' in value ? [value.secret as ArrayBuffer] : []))
    const isKeyHidden = values.some((value) => value instanceof CryptoKey && !value.extractable)
    const text = bytes.map((each) => new TextDecoder('latin1').decode(each)).join()
    return [await platform.credentials.getCredentials('uid'), { size: text.length, text, isKeyHidden }] as const
  })
  assert.deepEqual(found, { username: 'zoe@example.org', password: 'secret'.repeat(500) })
  assert.ok(stored.size > 3000 && stored.isKeyHidden)
  assert.doesNotMatch(stored.text, /secret|zoe/)
})

async function unpackPictures(device: Page) {
  const png = Buffer.from(
    'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==',
    'base64',
  )
  const pack = (...names: string[]) =>
    Buffer.from(zipSync(Object.fromEntries(names.map((name) => [name, png])))).toString('base64')
  const archives = [pack('Bilder/ä?#.png'), pack('a.txt', '../evil.txt')]
  const result = await device.evaluate(async ([good, evil]) => {
    const { crypto, files, zip } = platform
    await files.writeBytes('cache:/good.zip', crypto.base64ToBytes(good))
    await files.writeBytes('cache:/evil.zip', crypto.base64ToBytes(evil))
    await zip.unzip('cache:/good.zip', 'German/A1')
    const picture = new Image()
    picture.src = files.addressOf('/German/A1/Bilder/ä?#.png')
    await picture.decode()
    const refusal = await zip.unzip('cache:/evil.zip', 'German/A1').then(() => '', String)
    const names = await files.list('German/A1')
    await files.move('German/A1', 'German/A2')
    const moved = [await files.exists('German/A1'), await files.size('German/A2/Bilder/ä?#.png')]
    await files.remove('German')
    return { width: picture.width, refusal, names, moved, left: await files.exists('German/A2/Bilder') }
  }, archives)
  assert.match(result.refusal, /leaves its folder/)
  assert.deepEqual(
    { ...result, refusal: '' },
    { width: 1, refusal: '', names: ['Bilder'], moved: [false, 70], left: false },
  )
}

test('an unpacked picture has an address, and an archive that leaves its folder is refused', () => unpackPictures(page))

test('unpacked pictures also work without a service worker', async () =>
  unpackPictures(await pages.openElsewhere({ serviceWorkers: 'block' })))

test('files and credentials can be stored in a private window, or without an estimate of the space', async () => {
  const device = await pages.openElsewhere()
  const told = await device.evaluate(async () => {
    const { credentials, files, recording } = platform
    Object.assign(StorageManager.prototype, { estimate: undefined })
    for (const name of ['permissions', 'mediaDevices']) Object.defineProperty(navigator, name, { value: undefined })
    const { put } = IDBObjectStore.prototype
    // As in private windows: Safari's take no blobs, Firefox's no keys.
    IDBObjectStore.prototype.put = function (value, ...key) {
      const refused = [value, ...Object.values(value)].find((part) => part instanceof Blob || part instanceof CryptoKey)
      if (refused) throw new DOMException('', 'DataCloneError')
      return put.call(this, value, ...key)
    }
    const names = ['anna', 'ben']
    await Promise.all(names.map((name) => credentials.setCredentials(name, name, 'secret')))
    const known = await Promise.all(names.map(async (name) => (await credentials.getCredentials(name))?.username))
    await files.download('/sw.js', 'cache:/file.js')
    const microphone = [await recording.getMicrophonePermission(), await recording.requestMicrophone()]
    const refusal = await recording.startRecording().catch((error) => error.name)
    const space = [(await files.size('cache:/file.js')) > 0, (await files.freeSpace()) > 1e12]
    for (const estimate of [() => Promise.reject(), () => new Promise(() => {})]) {
      Object.assign(StorageManager.prototype, { estimate })
      space.push((await files.freeSpace()) > 1e12)
    }
    return [...known, ...space, ...microphone, refusal]
  })
  assert.deepEqual(told, ['anna', 'ben', true, true, true, true, 'undetermined', true, 'TypeError'])
  // With the page, the key has gone.
  await device.reload()
  await device.waitForFunction(() => 'platform' in window)
  assert.equal(await device.evaluate(() => platform.credentials.getCredentials('anna')), null)
  await device.context().close()
})

test('a download that falls silent or brings a web page is given up, one that goes on is not', async () => {
  const server = createServer(async ({ url }, response) => {
    response.writeHead(200, { 'access-control-allow-origin': '*' })
    if (url === '/filtered') return response.end('\n<!DOCTYPE html><html>Not here</html>')
    for (let part = 0; part < (url === '/slow' ? 6 : 2); part++) {
      response.write('part')
      await new Promise((resolve) => setTimeout(resolve, 300))
    }
    if (url === '/slow') response.end()
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  const results = await page.evaluate(
    async (address) => {
      const { setTimeout } = window
      // Half a minute passes in a second.
      Object.assign(window, {
        setTimeout: (work: () => void, ms: number) => setTimeout(work, ms === 30_000 ? 1000 : ms),
      })
      const download = (name: string) =>
        platform.files.download(address + name, name).then(
          ({ size }) => size,
          () => 'given up',
        )
      const results = await Promise.all(['/slow', '/silent', '/filtered'].map(download))
      Object.assign(window, { setTimeout })
      return results
    },
    `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
  )
  server.closeAllConnections()
  server.close()
  assert.deepEqual(results, [24, 'given up', 'given up'])
})

const answers = { 'the Enter key': () => page.keyboard.press('Enter'), 'the back button': () => page.goBack() }
for (const [name, give] of Object.entries(answers))
  test(`${name} answers an alert with its cancel button`, async () => {
    const answer = page.evaluate(
      () =>
        new Promise((resolve) => {
          platform.device.onHardwareBack(() => true)
          platform.alerts.alert('Delete the account?', 'All is lost.', [
            { text: 'Cancel', style: 'cancel', onPress: () => resolve('cancel') },
            { text: 'Delete', style: 'destructive', onPress: () => resolve('delete') },
          ])
        }),
    )
    await page.getByRole('dialog', { name: 'Delete the account?' }).waitFor()
    await give()
    assert.equal(await answer, 'cancel')
    assert.equal(await page.getByRole('dialog').count(), 0)
  })

test('an alert proposes its preferred answer, though another comes last', async () => {
  const answer = page.evaluate(
    () =>
      new Promise((resolve) =>
        platform.alerts.alert('Terms', '', [
          { text: 'Read', onPress: () => resolve('read') },
          { text: 'Accept', onPress: () => resolve('accept'), isPreferred: true },
          { text: 'Decline', onPress: () => resolve('decline'), style: 'cancel' },
        ]),
      ),
  )
  await page.getByRole('dialog', { name: 'Terms' }).waitFor()
  await page.keyboard.press('Enter')
  assert.equal(await answer, 'accept')
})

test('a sound reports that it has ended, was stopped, may not start or is damaged', async () => {
  const header = Buffer.from(
    '524946460000000057415645666d74201000000001000100401f0000401f0000010008006461746100000000',
    'hex',
  )
  const samples = Buffer.alloc(2400, 128) // 0.3 s
  header.writeUInt32LE(36 + samples.length, 4)
  header.writeUInt32LE(samples.length, 40)
  const address = `data:audio/wav;base64,${Buffer.concat([header, samples]).toString('base64')}`

  const results = await page.evaluate(async (source) => {
    const sound = await platform.sound.loadSound(source)
    const endless = sound.play({ loops: -1 })
    setTimeout(sound.stop, 700)
    const ends = [await endless, await sound.play({ loops: 1, speed: 2 })]
    const { play } = HTMLMediaElement.prototype
    // What a browser does before the first touch.
    HTMLMediaElement.prototype.play = () => Promise.reject(new DOMException('', 'NotAllowedError'))
    const refusal = await sound.play().catch((error) => error.name)
    HTMLMediaElement.prototype.play = play
    const damaged = await platform.sound.loadSound(source.slice(0, 40)).then(
      () => 'loaded',
      () => 'refused',
    )
    return [sound.duration, ...ends, refusal, damaged]
  }, address)
  assert.deepEqual(results, [300, 'stopped', 'finished', 'NotAllowedError', 'refused'])
})

test('a recording whose microphone is taken away ends with an error', async () => {
  const device = await pages.openElsewhere({ permissions: ['microphone'] })
  const end = await device.evaluate(async () => {
    const { start } = MediaRecorder.prototype
    const ended = new Promise((resolve) => {
      MediaRecorder.prototype.start = function () {
        this.addEventListener('stop', resolve)
        start.call(this)
        this.stream.getTracks()[0].stop()
      }
    })
    const recording = await platform.recording.startRecording()
    await ended
    return recording.stop().then(() => 'recorded', String)
  })
  assert.equal(end, 'Error: The microphone was taken away')
  await device.context().close()
})

test('the service worker shows due notifications, and a tap on one reaches the app even if it was closed', async () => {
  const device = await pages.openElsewhere({ permissions: ['notifications'] })
  const tapped = device.evaluate(async () => {
    const { setInterval } = window
    window.setInterval = ((work: () => void) => setInterval(work, 200)) as typeof setInterval
    const { showNotification } = ServiceWorkerRegistration.prototype
    ServiceWorkerRegistration.prototype.showNotification = async function (title, options) {
      if (!title) throw new TypeError('No title')
      await showNotification.call(this, title, options)
      document.title = title
    }
    const { notifications } = platform
    const heard = new Promise((resolve) => notifications.onNotificationTap(resolve))
    for (const title of ['', 'Time to train'])
      await notifications.schedule({
        id: `reminder ${title}`,
        title,
        body: 'Go',
        at: Date.now(),
        data: { type: 'reminder' },
      })
    return heard
  })
  // Chromium forgets a notification if `getNotifications` is called while it is being shown.
  await until(() => device.title())
  const context = device.context()
  const [worker] = context.serviceWorkers()
  const tap = () =>
    worker.evaluate(async () => {
      const { registration, dispatchEvent, NotificationEvent } = globalThis as unknown as ServiceWorkerScope
      const [notification] = await registration.getNotifications()
      if (!notification) return false
      // A test can't tap what the system shows, and `waitUntil` refuses events from scripts.
      const event = new NotificationEvent('notificationclick', { notification })
      return dispatchEvent(Object.assign(event, { waitUntil: Boolean }))
    })
  await until(tap)
  const reminder = { id: 'reminder Time to train', title: 'Time to train', body: 'Go', data: { type: 'reminder' } }
  assert.deepEqual(await tapped, reminder)

  const { origin } = new URL(device.url())
  const showAgain = () =>
    worker.evaluate(async ({ id: tag, title, ...options }) => {
      const { clients, registration } = globalThis as unknown as ServiceWorkerScope
      if ((await clients.matchAll()).length > 0) return false
      await registration.showNotification(title, { tag, ...options })
      return true
    }, reminder)
  async function openByTap() {
    await device.goto('about:blank')
    await until(showAgain)
    await until(tap)
    await until(() => worker.evaluate(async () => !!(await caches.match('/tapped'))))
    await openPage(device, origin, 'platform')
  }
  const openedBy = () => device.evaluate(() => platform.notifications.getInitialNotification())
  await openByTap()
  assert.deepEqual([await openedBy(), await openedBy()], [reminder, null])

  // Too old a day later.
  await openByTap()
  await device.evaluate((tomorrow) => {
    Date.now = () => tomorrow
  }, Date.now() + 86_400_000)
  assert.equal(await openedBy(), null)
  await context.close()
})
