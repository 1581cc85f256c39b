import { showInAddress } from './address'
import type { DeviceState, Orientation } from './device'
import { storeIfPossible } from './storeIfPossible'

export const getLocaleTag = (): string => navigator.language
/** `Intl` doesn't take the tag of every browser: on a computer that is set to no language, it may be "C". */
export const getCountry = (): string | null => /-([A-Z]{2})\b/.exec(navigator.language)?.[1] ?? null

export function onLocaleChange(listener: () => void): () => void {
  window.addEventListener('languagechange', listener)
  return () => window.removeEventListener('languagechange', listener)
}

let newId = ''

/** Stays the same until the user clears the browser's data; where it can't be stored, as long as the page. */
export async function getDeviceId(): Promise<string> {
  const known = localStorage.getItem('deviceId') ?? newId
  if (known) return known
  newId = [...crypto.getRandomValues(new Uint32Array(4))].map((part) => part.toString(36)).join('-')
  storeIfPossible(localStorage, 'deviceId', newId)
  return newId
}

export const getSystemVersion = (): string => ''

export function onAppStateChange(listener: (state: DeviceState) => void): () => void {
  const tell = () => listener(document.hidden ? 'background' : 'active')
  document.addEventListener('visibilitychange', tell)
  return () => document.removeEventListener('visibilitychange', tell)
}

const ONE_RETURN_MS = 1000

/** A window that comes back first becomes visible, then gets the focus: the listener is called once for both. */
export function onComeToFront(listener: () => void): () => void {
  let last = 0
  const come = () => {
    const now = Date.now()
    if (Math.abs(now - last) < ONE_RETURN_MS) return
    last = now
    listener()
  }
  const unsubscribe = onAppStateChange((state) => void (state === 'active' && come()))
  window.addEventListener('focus', come)
  return () => {
    unsubscribe()
    window.removeEventListener('focus', come)
  }
}

const TURNED_AWAY_MS = 60_000

export function onLeave(listener: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const unsubscribe = onAppStateChange((state) => {
    clearTimeout(timer)
    if (state !== 'active') timer = setTimeout(listener, TURNED_AWAY_MS)
  })
  return () => {
    clearTimeout(timer)
    unsubscribe()
  }
}

// The browser's back button leaves the page, unless there is an entry of ours in its history to go back from. Browsers pass
// over entries that were added without a touch. So a touch adds it, and after each way back that the app has taken, the page
// returns to it by itself.
const isAtOwnEntry = () => history.state === 'app'
let isLeaving = false

const backHandlers: (() => boolean)[] = []
/** An open alert takes the back key as it takes Escape. */
const leaveAlert = () =>
  !![...document.querySelectorAll('dialog.alert[open]')].pop()?.dispatchEvent(new Event('cancel'))
/** So does a `Modal`, which stands beside the app; while it still fades in, it stays. Phones give it the key themselves. */
const leaveModal = () => {
  const isOpen = !!document.querySelector('body > :not(#root) [aria-modal=true]')
  if (isOpen) document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' }))
  return isOpen
}
const goBack = () => {
  // The entry beneath was opened with a link: don't follow it again on return.
  showInAddress()
  if (isAtOwnEntry()) return
  const isTaken =
    !isLeaving && (leaveAlert() || leaveModal() || [...backHandlers].reverse().some((handler) => handler()))
  if (!isTaken) exitApp()
  // A handler may have left the app.
  else if (!isLeaving) history.forward()
}
const addEntry = () => {
  isLeaving = false
  if (!isAtOwnEntry()) history.pushState('app', '')
}
const listeners = { popstate: goBack, click: addEntry, keydown: addEntry }

export function onHardwareBack(handler: () => boolean): () => void {
  if (backHandlers.length === 0) {
    for (const [event, listener] of Object.entries(listeners)) window.addEventListener(event, listener, true)
  }
  backHandlers.push(handler)
  return () => {
    const index = backHandlers.indexOf(handler)
    if (index >= 0) backHandlers.splice(index, 1)
    if (backHandlers.length > 0) return
    for (const [event, listener] of Object.entries(listeners)) window.removeEventListener(event, listener, true)
  }
}

/** Doesn't call when a popup has taken the key. */
export function onEscape(leave: () => void): () => void {
  const press = (event: KeyboardEvent) => event.key === 'Escape' && !event.defaultPrevented && leave()
  document.addEventListener('keydown', press)
  return () => document.removeEventListener('keydown', press)
}

/**
 * Back to where the page was opened from, by way of the entry beneath ours. Before a tab's only page there is nothing: the
 * next way back closes the tab, unless its learner has gone on.
 */
export function exitApp(): void {
  isLeaving = true
  setTimeout(() => history.back())
}

export const vibrate = (ms = 400): void => void navigator.vibrate?.(ms)

// index.html has set it before the first picture.
export const isLayoutRightToLeft = (): boolean => document.documentElement.dir === 'rtl'
/** For this window, and for new ones: two windows may belong to two learners. */
export function setLayoutRightToLeft(value: boolean): void {
  for (const storage of [sessionStorage, localStorage]) storeIfPossible(storage, 'layout', value ? 'rtl' : 'ltr')
}

export const restartApp = (): void => location.reload()

export const getInstallReferrer = async (): Promise<string | null> => null

/** A browser doesn't tell the system's volume. */
export const getVolume = async (): Promise<number> => 1

/**
 * Rejects, as most browsers turn a page only while it fills the screen. Landscape content gets the whole width of a phone
 * held that way.
 */
export async function lockOrientation(orientation: Orientation): Promise<void> {
  document.documentElement.classList.toggle('wide', orientation === 'landscape')
  if (orientation === 'all') screen.orientation.unlock()
  else throw new Error('The browser decides the orientation')
}

export const requestStoreReview = async (): Promise<boolean> => false
