import { randomUUID } from 'node:crypto'
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { unzipSync } from 'fflate'
import type { WebSocket } from 'ws'
import type { Callback, Members } from './Engine'
import type { Phone } from './Phone'
import { screenSize } from './Screen'

interface Body {
  string?: string
  base64?: string
}
interface Request {
  method: string
  url: string
  headers: object
  data: Body
  responseType: string
}
interface BlobData {
  blobId: string
}
interface Animation {
  frames?: number[]
  /** Without an end when it is negative. */
  iterations?: number
  toValue?: number
}

/** Where a file of the app lies. On Windows, the path in its address has a slash before the drive. */
const onDisk = (path: string) => path.replace(/^\/(?=\w:)/, '')
const unpack = (archive: string) => unzipSync(readFileSync(onDisk(archive)))

/** The modules of React Native and of packages made for it, as far as the app waits for an answer of theirs. */
export function reactNativeModules(phone: Phone): Record<string, Members> {
  const { system, engine } = phone
  const emit = (event: string, value: unknown) => phone.emit(event, value)

  const blobs = new Map<string, Buffer>()
  function keep(bytes: Buffer) {
    const blobId = randomUUID()
    blobs.set(blobId, bytes)
    return { blobId, offset: 0, size: bytes.length }
  }
  const textOf = ({ blobId }: BlobData, encoding?: BufferEncoding) => blobs.get(blobId)?.toString(encoding)

  const requests = new Map<number, AbortController>()
  async function request(id: number, { method, url, headers, data, responseType }: Request) {
    const canceller = new AbortController()
    requests.set(id, canceller)
    const body = data.base64 === undefined ? data.string : Buffer.from(data.base64, 'base64')
    try {
      const options = { method, headers: Object.entries(headers), body, signal: canceller.signal }
      const answer = await phone.fetch(url, options)
      const bytes = Buffer.from(await answer.arrayBuffer())
      emit('didReceiveNetworkResponse', [id, answer.status, Object.fromEntries(answer.headers), url])
      const content =
        responseType === 'blob' ? keep(bytes) : bytes.toString(responseType === 'base64' ? 'base64' : 'utf8')
      emit('didReceiveNetworkData', [id, content])
      emit('didCompleteNetworkResponse', [id, null, false])
    } catch (error) {
      emit('didCompleteNetworkResponse', [id, `${error}`, false])
    }
  }
  let lastRequest = 0
  const sendRequest = {
    android(method: string, url: string, id: number, headers: [string, string][], data: Body, responseType: string) {
      request(id, { method, url, headers: Object.fromEntries(headers), data, responseType })
    },
    ios(query: Request, tellId: Callback) {
      tellId(++lastRequest)
      request(lastRequest, query)
    },
  }[system]

  const sockets = new Map<number, WebSocket>()
  function connect(url: string, _protocols: unknown, _options: unknown, id: number) {
    const socket = phone.connect(url)
    sockets.set(id, socket)
    socket.on('open', () => emit('websocketOpen', { id, protocol: '' }))
    socket.on('message', (data) => emit('websocketMessage', { id, type: 'text', data: `${data}` }))
    socket.on('close', (code, reason) => emit('websocketClosed', { id, code, reason: `${reason}` }))
    socket.on('error', ({ message }) => emit('websocketFailed', { id, message }))
  }

  const animations = new Map<number, (finished: boolean) => void>()
  function startAnimatingNode(id: number, _node: number, config: Animation, tell?: Callback) {
    const { frames = Array(20), iterations = 1, toValue } = config
    const finish = (finished: boolean) => {
      if (animations.delete(id)) engine.run(() => tell?.(engine.give({ finished, value: toValue })))
    }
    animations.set(id, finish)
    if (iterations > 0) setTimeout(finish, (iterations * frames.length * 1000) / 60, true)
  }
  // They take their time, but move nothing.
  const animated = { startAnimatingNode, stopAnimation: (id: number) => animations.get(id)?.(false) }

  const openLinks = { getInitialURL: async () => null, openURL: async () => true, openSettings: async () => {} }
  const dimensions = { window: screenSize, screen: screenSize }
  return {
    // The system: a phone of today, in English.
    PlatformConstants: constants({
      ...{ Version: 35, Release: '15', Model: 'Phone', Brand: 'phone', uiMode: 'normal' },
      ...{ osVersion: '18.0', systemName: 'iOS', interfaceIdiom: 'phone' },
      ...{ isTesting: false, reactNativeVersion: { major: 0, minor: 86, patch: 3 } },
    }),
    DeviceInfo: constants({
      Dimensions: { ...dimensions, windowPhysicalPixels: screenSize, screenPhysicalPixels: screenSize },
    }),
    I18nManager: constants({ isRTL: false, doLeftAndRightSwapInRTL: true, localeIdentifier: 'en_US' }),
    SourceCode: constants({ scriptURL: null }),
    StatusBarManager: constants({ HEIGHT: 24, DEFAULT_BACKGROUND_COLOR: 0 }),
    RNCSafeAreaContext: constants({
      initialWindowMetrics: {
        frame: { x: 0, y: 0, ...screenSize },
        insets: { top: 24, left: 0, right: 0, bottom: 16 },
      },
    }),
    AppState: {
      ...constants({ initialAppState: 'active' }),
      getCurrentAppState: (tell: Callback) => tell(engine.give({ app_state: 'active' })),
    },
    // No link has opened the app.
    IntentAndroid: openLinks,
    LinkingManager: openLinks,
    ExceptionsManager: { reportException: (fault: unknown) => phone.report(fault) },
    NativeMicrotasksCxx: { queueMicrotask: (work: Callback) => queueMicrotask(() => engine.run(work)) },
    NativePerformanceCxx: { now: () => performance.now() },
    // The keystore, open to everybody.
    RNKeychainManager: {
      async setInternetCredentialsForServer(service: string, username: string, password: string) {
        phone.keychain.set(service, { service, username, password })
        return { service, storage: 'keychain' }
      },
      getInternetCredentialsForServer: async (service: string) => phone.keychain.get(service) ?? false,
      resetInternetCredentialsForOptions: async ({ server }: { server: string }) => phone.keychain.delete(server),
    },
    RNCNetInfo: {
      getCurrentState: async () => ({
        ...{ type: phone.isOffline ? 'none' : 'wifi', isConnected: !phone.isOffline },
        isInternetReachable: !phone.isOffline,
        details: { isConnectionExpensive: false },
      }),
    },
    VolumeManager: { getVolume: async () => ({ volume: 0.5 }) },
    Networking: { sendRequest, abortRequest: (id: number) => requests.get(id)?.abort() },
    WebSocketModule: {
      connect,
      send: (text: string, id: number) => sockets.get(id)?.send(text),
      close: (_code: number, _reason: string, id: number) => sockets.get(id)?.close(),
    },
    BlobModule: constants({ BLOB_URI_SCHEME: 'content', BLOB_URI_HOST: 'blobs' }),
    FileReaderModule: {
      readAsText: async (blob: BlobData) => textOf(blob),
      readAsDataURL: async (blob: BlobData) => `data:;base64,${textOf(blob, 'base64')}`,
    },
    NativeAnimatedModule: animated,
    NativeAnimatedTurboModule: animated,
    RNZipArchive: {
      listContents: async (archive: string) => Object.keys(unpack(archive)).map((path) => ({ path })),
      async unzip(archive: string, folder: string) {
        for (const [path, bytes] of Object.entries(unpack(archive)))
          if (!path.endsWith('/')) {
            const file = join(onDisk(folder), path)
            mkdirSync(dirname(file), { recursive: true })
            writeFileSync(file, bytes)
          }
        return folder
      },
    },
    // The second engine, in which gestures and animations run. It takes what it is given, and never calls back.
    WorkletsModule: { installTurboModule: () => install('__workletsModuleProxy') },
    ReanimatedModule: { installTurboModule: () => install('__reanimatedModuleProxy') },
  }

  function install(name: string) {
    engine.global[name] = new Proxy({}, { get: () => () => engine.give([]) })
    return true
  }
}

const constants = (values: Members): Members => ({ getConstants: () => values })
