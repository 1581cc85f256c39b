import { spawn } from 'node:child_process'
import { type AddressInfo, createServer } from 'node:net'
import { setTimeout as pause } from 'node:timers/promises'
import { localSettings } from './settings.mts'

/** The wanted port or, when that is taken or none is wanted, any free one. */
const freePort = (wanted = 0) =>
  new Promise<number>((resolve) => {
    const probe = createServer()
    probe.once('error', () => resolve(freePort()))
    probe.listen(wanted, () => {
      const { port } = probe.address() as AddressInfo
      probe.close(() => resolve(port))
    })
  })

interface Options {
  cloudUrl: string
  port?: number
  output?: 'ignore' | 'inherit'
  settings?: NodeJS.ProcessEnv
}

const answers = (url: string) =>
  fetch(url, { signal: AbortSignal.timeout(1000) }).then(
    (response) => response.ok,
    () => false,
  )

/** Whether the development server that has sent this status bundles the app of this folder, not that of another clone. */
export const isOfThisFolder = ({ headers }: Response) =>
  headers.get('X-React-Native-Project-Root')?.toLowerCase() === encodeURI(process.cwd()).toLowerCase()

/** A development server: it bundles the app, and any page below e2e/pages, as they are at this moment. */
export async function startMetro({ cloudUrl, port: wanted, output = 'ignore', settings = localSettings() }: Options) {
  const port = await freePort(wanted)
  const url = `http://localhost:${port}`
  const server = spawn(process.execPath, ['node_modules/expo/bin/cli', 'start', '--web', '--port', `${port}`], {
    env: {
      ...settings,
      EXPO_PUBLIC_CLOUD_URL: cloudUrl,
      // Other scripts borrow a running server for the sample accounts: .env must not lead it to a real project.
      EXPO_PUBLIC_FIREBASE_API_KEY: '',
      EXPO_OFFLINE: '1',
      EXPO_NO_TELEMETRY: '1',
      BROWSER: 'none',
    },
    stdio: ['ignore', output, output],
  })
  process.once('exit', () => void server.kill())
  for (let waited = 0; !(await answers(`${url}/status`)); waited += 250) {
    if (server.exitCode !== null || waited > 60_000) throw new Error('The development server did not start')
    await pause(250)
  }
  return { url, close: () => void server.kill() }
}
