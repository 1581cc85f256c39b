import { existsSync } from 'node:fs'
import { delimiter, join } from 'node:path'
import { type Browser, type BrowserContext, type BrowserContextOptions, chromium } from 'playwright-core'

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome', 'msedge']
const macApps = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  '/Applications/Chromium.app/Contents/MacOS/Chromium',
]
const windowsApps = ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe'].flatMap((app) =>
  ['ProgramFiles', 'ProgramFiles(x86)', 'LocalAppData'].map((folder) => join(process.env[folder] ?? '', app)),
)

/** The full path of an installed Chromium; CHROMIUM names one that isn't found by itself. */
export function findChromium(): string | undefined {
  const onPath = (process.env.PATH ?? '')
    .split(delimiter)
    .flatMap((folder: string) => names.map((name) => join(folder, name)))
  return [process.env.CHROMIUM ?? '', ...onPath, ...macApps, ...windowsApps].find(
    (path) => path !== '' && existsSync(path),
  )
}

export const launchOptions = () => ({
  executablePath: findChromium(),
  args: [
    ...['--disable-gpu', '--no-first-run', '--disable-background-networking', '--disable-component-update'],
    // A moving picture in place of a camera.
    '--use-fake-device-for-media-stream',
    // A test page counts as one from outside, which may not talk to the cloud of this machine. The others are two
    // invisible pages behind the address bar: for each device, they take a second of processor time.
    '--disable-features=LocalNetworkAccessChecks,WebUIOmniboxPopup,WebUIOmniboxAimPopup',
  ],
})
export const launchBrowser = () => chromium.launch(launchOptions())

/** The two window sizes that every screen is looked at in. */
export const phone: BrowserContextOptions = { viewport: { width: 390, height: 844 }, hasTouch: true }
export const smallPhone: BrowserContextOptions = { viewport: { width: 320, height: 568 }, hasTouch: true }

/** A development server reloads its pages on every edit; these stay as they are. */
export const ignoreEdits = (context: BrowserContext) => context.routeWebSocket(/\/(hot|message)$/, () => {})

/** What the app leaves on a device where it has greeted. It does so once, for five seconds. */
function greeted(address: string) {
  const records = [{ key: 'welcomeScreenShown', value: 'true' }]
  const stores = [{ name: 'entries', autoIncrement: false, records, indexes: [] }]
  const origin = {
    origin: new URL(address).origin,
    localStorage: [],
    indexedDB: [{ name: 'app-storage', version: 1, stores }],
  }
  return { cookies: [], origins: [origin] }
}

/** A device without learners, to open the app at this address. Without `storageState` it has never seen the app. */
export const newDevice = (browser: Browser, baseURL: string, options: BrowserContextOptions = {}) =>
  browser.newContext({ ...phone, locale: 'en-GB', baseURL, storageState: greeted(baseURL), ...options })
