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

// The browser's back button leaves the page, unless there are entries of ours in its history to go back from. It passes
// over those that were added without a touch, and Chrome wants a new touch after each way back. So a touch adds as many as
// anybody presses in a row. The state of each is its place above the entry that the page was opened with.
const ENTRIES = 6
const findPlace = () => Number(history.state) || 0
let place = 0
let isLeaving = false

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
  const isForward = findPlace() > place
  place = findPlace()
  // The entry beneath was opened with a link, which isn't to be followed again by whoever comes back to it.
  showInAddress()
  if (isForward) return
  const isTaken =
    !isLeaving && (leaveAlert() || leaveModal() || [...backHandlers].reverse().some((handler) => handler()))
  if (!isTaken) exitApp()
}
const addEntries = () => {
  for (place = findPlace(); place < ENTRIES; ) history.pushState(++place, '')
}
/** Whoever had left, and comes back by the browser's own keys, may find the page as it was, at another entry. */
const comeBack = () => {
  place = findPlace()
}
const listeners = { popstate: goBack, pageshow: comeBack, click: addEntries, keydown: addEntries }

export function onHardwareBack(handler: () => boolean): () => void {
  if (backHandlers.length === 0) {
    comeBack()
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

/** Not where a popup over it has taken the key. */
export function onEscape(leave: () => void): () => void {
  const press = (event: KeyboardEvent) => event.key === 'Escape' && !event.defaultPrevented && leave()
  document.addEventListener('keydown', press)
  return () => document.removeEventListener('keydown', press)
}

/**
 * Back to where the page was opened from. Before a tab's only page there is nothing: the next way back closes the tab,
 * unless its learner has gone on.
 */
export const exitApp = (): void =>
  void setTimeout(() => {
    isLeaving = findPlace() > 0
    history.go(-findPlace() || -1)
  })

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
 * Rejects, as most browsers turn a page only while it fills the screen. What wants to lie gets the whole width of a phone
 * that does.
 */
export async function lockOrientation(orientation: Orientation): Promise<void> {
  document.documentElement.classList.toggle('wide', orientation === 'landscape')
  if (orientation === 'all') screen.orientation.unlock()
  else throw new Error('The browser decides the orientation')
}

export const requestStoreReview = async (): Promise<boolean> => false
