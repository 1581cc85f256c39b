import { showInAddress } from './address'
import type { DeviceState, Orientation } from './device'

export const getLocaleTag = (): string => navigator.language
/** `Intl` doesn't take the tag of every browser: on a computer that is set to no language, it may be "C". */
export const getCountry = (): string | null => /-([A-Z]{2})\b/.exec(navigator.language)?.[1] ?? null

export function onLocaleChange(listener: () => void): () => void {
  window.addEventListener('languagechange', listener)
  return () => window.removeEventListener('languagechange', listener)
}

/** Stays the same until the user clears the browser's data. */
export async function getDeviceId(): Promise<string> {
  const known = localStorage.getItem('deviceId')
  if (known) return known
  const id = [...crypto.getRandomValues(new Uint32Array(4))].map((part) => part.toString(36)).join('-')
  localStorage.setItem('deviceId', id)
  return id
}

export const getSystemVersion = (): string => ''

export function onAppStateChange(listener: (state: DeviceState) => void): () => void {
  const tell = () => listener(document.hidden ? 'background' : 'active')
  document.addEventListener('visibilitychange', tell)
  return () => document.removeEventListener('visibilitychange', tell)
}

const ONE_RETURN_MS = 1000

/** A window that comes back is first seen again, and then has the keys: its listener hears of the two as one. */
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

// The browser's back button leaves the page, unless there is an entry of ours in its history to go back from.
const backHandlers: (() => boolean)[] = []
/** An open alert takes the key as it takes Escape. */
const leaveAlert = () =>
  !![...document.querySelectorAll('dialog.alert[open]')].pop()?.dispatchEvent(new Event('cancel'))
/** So does a `Modal`, which stands beside the app; while it still fades in, it stays. Phones give it the key themselves. */
const leaveModal = () => {
  const isOpen = !!document.querySelector('body > :not(#root) [aria-modal=true]')
  if (isOpen) document.dispatchEvent(new KeyboardEvent('keyup', { key: 'Escape' }))
  return isOpen
}
const goBack = () => {
  // The entry beneath was opened with a link, which isn't to be followed again by whoever comes back to it.
  showInAddress()
  if (leaveAlert() || leaveModal() || [...backHandlers].reverse().some((handler) => handler())) addEntry()
  else history.back()
}
const addEntry = () => {
  if (history.state !== 'app') history.pushState('app', '')
}

export function onHardwareBack(handler: () => boolean): () => void {
  if (backHandlers.length === 0) {
    window.addEventListener('popstate', goBack)
    // Whoever had left, and comes back by the browser's own keys, may find the page as it was, at the entry beneath ours.
    window.addEventListener('pageshow', addEntry)
  }
  addEntry()
  backHandlers.push(handler)
  return () => {
    const index = backHandlers.indexOf(handler)
    if (index >= 0) backHandlers.splice(index, 1)
    if (backHandlers.length > 0) return
    window.removeEventListener('popstate', goBack)
    window.removeEventListener('pageshow', addEntry)
  }
}

/** Not where a popup over it has taken the key. */
export function onEscape(leave: () => void): () => void {
  const press = (event: KeyboardEvent) => event.key === 'Escape' && !event.defaultPrevented && leave()
  document.addEventListener('keydown', press)
  return () => document.removeEventListener('keydown', press)
}

/**
 * Back to where the page was opened from. The key that asked for it puts our own entry in place first. Before a tab's only
 * page there is nothing: the next way back closes the tab, unless its learner has gone on.
 */
export const exitApp = (): void =>
  void setTimeout(() => {
    if (history.length > 2) return history.go(-2)
    window.removeEventListener('popstate', goBack)
    history.back()
    const goOn = () => {
      window.addEventListener('popstate', goBack)
      addEntry()
    }
    window.addEventListener('pointerdown', goOn, { once: true })
  })

export const vibrate = (ms = 400): void => void navigator.vibrate?.(ms)

// index.html has set it before the first picture.
export const isLayoutRightToLeft = (): boolean => document.documentElement.dir === 'rtl'
/** For this window, and for new ones: two windows may belong to two learners. */
export function setLayoutRightToLeft(value: boolean): void {
  for (const storage of [sessionStorage, localStorage]) storage.setItem('layout', value ? 'rtl' : 'ltr')
}

export const restartApp = (): void => location.reload()

export const getInstallReferrer = async (): Promise<string | null> => null

/** A browser doesn't tell the system's volume. */
export const getVolume = async (): Promise<number> => 1

/**
 * Rejects, as most browsers turn a page only while it fills the screen. What wants to lie gets the whole width of a phone
 * that does.
 */
export async function lockOrientation(orientation: Orientation): Promise<void> {
  document.documentElement.classList.toggle('wide', orientation === 'landscape')
  if (orientation === 'all') screen.orientation.unlock()
  else throw new Error('The browser decides the orientation')
}

export const requestStoreReview = async (): Promise<boolean> => false
