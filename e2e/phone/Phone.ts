import { mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { Script } from 'node:vm'
import { WebSocket } from 'ws'
import { bundleFolder, codeFile, REPORTS } from '../../scripts/build.mts'
import { Engine } from './Engine'
import type { Emitter } from './expo'
import { NotificationCentre, type Tapped } from './NotificationCentre'
import { installNativeModules } from './nativeModules'
import type { System } from './nativeSources'
import { openSqlite, type Sqlite } from './openSqlite'
import { Screen } from './Screen'

const CLOUD = /^(http|ws):\/\/localhost:8790/

function readApp(system: System) {
  const file = codeFile(bundleFolder(system, 'quorvo'), system)
  return new Script(readFileSync(file, 'utf8'), { filename: file })
}

/** A phone with the built app. The app's native half can't run here: see `nativeModules.ts`. */
export class Phone {
  readonly folder = mkdtempSync(join(tmpdir(), 'phone-'))
  readonly keychain = new Map<string, object>()
  /** Native modules and their members that the app has asked for, but that the installed sources don't have. */
  readonly missing = new Set<string>()
  /** What the app has reported as a fault, and what it threw without catching it. */
  readonly faults: string[] = []
  readonly notifications: NotificationCentre
  /** The system reports no connection. The app's requests go through all the same. */
  isOffline = false
  /** Where `localhost:8790` is, the address at which the app looks for the local cloud. */
  cloudUrl = ''
  engine = new Engine((fault) => this.report(fault))
  screen = new Screen(this.engine)
  private readonly app: Script
  private readonly sockets = new Set<WebSocket>()
  private late = 0

  private constructor(
    readonly system: System,
    readonly sqlite: Sqlite,
  ) {
    this.app = readApp(system)
    this.notifications = new NotificationCentre(system, (token) => this.tellPushToken(token))
    for (const name of ['documents', 'cache', 'bundle']) mkdirSync(join(this.folder, name))
  }

  static make = async (system: System) => new Phone(system, await openSqlite())

  report(fault: unknown) {
    const { stack = fault, extraData } = fault as { stack?: unknown; extraData?: { rawStack?: string } }
    this.faults.push(`${extraData?.rawStack ?? stack}`)
  }

  private reach = (url: string) => url.replace(CLOUD, (_, kind) => this.cloudUrl.replace('http', kind))
  async fetch(url: string, options: RequestInit) {
    if (url !== REPORTS) return fetch(this.reach(url), options)
    this.report(options.body)
    return new Response()
  }
  connect(url: string) {
    // One message at a time, as phones do it: of two at once, the cloud's library may keep the older value.
    const socket = new WebSocket(this.reach(url), { allowSynchronousEvents: false })
    this.sockets.add(socket)
    return socket
  }

  start() {
    this.engine = new Engine((fault) => this.report(fault))
    this.engine.passTime(this.late)
    this.screen = new Screen(this.engine)
    Object.assign(this.engine.global, {
      // The marks of React Native's new architecture.
      ...{ RN$Bridgeless: true, RN$enableMicrotasksInReact: true },
      // Native code describes its views as the app does.
      ...{ RN$LegacyInterop_UIManager_getConstants: () => ({}) },
      ...{ RN$LegacyInterop_UIManager_getConstantsForViewManager: () => null },
    })
    installNativeModules(this)
    this.engine.run(() => this.engine.evaluate(this.app))
    this.engine.call('AppRegistry', 'runApplication', 'tindrelApp', { rootTag: 1, initialProps: {}, fabric: true })
  }

  emit(event: string, ...values: unknown[]) {
    this.engine.call('RCTDeviceEventEmitter', 'emit', event, ...values)
  }

  /** Android's key. */
  pressBack() {
    this.emit('hardwareBackPress')
  }

  /** The app goes to the background or the foreground. */
  turnTo(state: 'background' | 'active') {
    this.emit('appStateDidChange', { app_state: state })
  }

  /** The clock goes on by so many milliseconds; what the app waits for doesn't come any sooner. */
  passTime(pause: number) {
    this.late += pause
    this.engine.passTime(pause)
  }

  /** The running app hears of it at once, one that is started afterwards asks for it. */
  tapNotification(tapped: Tapped) {
    this.emit('onDidReceiveNotificationResponse', this.notifications.tap(tapped))
  }

  /** The service for pushes does it after each question, and when it gives the phone another address. */
  tellPushToken(devicePushToken: string) {
    const { modules } = this.engine.global.expo as { modules: Record<string, Emitter> }
    this.engine.run(() => modules.ExpoPushTokenManager.emit('onDevicePushToken', { devicePushToken }))
  }

  /** As the system ends an app: at once, and without a word to it. */
  close() {
    this.engine.end()
    for (const socket of this.sockets) socket.terminate()
    this.sockets.clear()
  }

  restart() {
    this.close()
    this.start()
  }

  throwAway() {
    this.close()
    rmSync(this.folder, { recursive: true })
  }
}
