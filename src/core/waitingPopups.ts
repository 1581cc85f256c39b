import { CommonActions } from '@react-navigation/native'
import { checkForValidRoute, isAtHome, navigate, navigationRef } from './navigationRef'
import type { RouteParameters } from './routes'
import { services } from './services'

/** The kinds of popups that open by themselves, in the order of their turns. */
const KINDS = ['mustAnswer', 'invitation', 'request', 'news'] as const

/** Parameter of the popups that are shown from here. */
export interface Closable {
  /** The popup calls it when closed by its learner. Removed in another way, it comes again. */
  whenClosed?: () => void
}

export type PopupRoute =
  | 'FriendRequestAcceptedPopup'
  | 'FriendRequestReceivedPopup'
  | 'MilestonePopup'
  | 'NavigateablePopupBottom'
  | 'NavigateablePopupCenter'
  | 'NavigateableSurveyPopup'
  | 'TickerMessagePopup'

type WaitingPopup = Closable & {
  kind: (typeof KINDS)[number]
  /** A later popup of the same key takes the place of one that still waits. */
  key: string
  /** By default: at once unless the learner is busy, else over the home screen. */
  isGoodTime?: () => boolean
} & { [Name in PopupRoute]: { route: Name; parameters: RouteParameters[Name] } }[PopupRoute]

/** The layer below all popups: the tabs, and what covers them. */
const LAYER_BELOW = 'InnerPopup'
/** A popup that follows another one, or comes with a new screen, lets that one settle. */
const PAUSE_MS = 500
/** Before a retry to load a popup's code. */
const RETRY_MS = 5000

let waiting: WaitingPopup[] = []
let shown: { popup: WaitingPopup; whenClosed: () => void } | undefined
let timer: ReturnType<typeof setTimeout> | undefined
let whenSettled: (() => void)[] = []
let isStarting = false
/** Routes whose code is here. Without it, a popup would be an invisible screen that takes every press. */
const loaded = new Set<PopupRoute>()

interface State {
  key?: string
  index?: number
  routes: { key?: string; name: string; params?: object; state?: State }[]
}
const rootState = () => (navigationRef.isReady() ? (navigationRef.getRootState() as State | undefined) : undefined)

/** Finds the open popup's place. */
function findShown(state = rootState()): { source?: string; target?: string } | undefined {
  for (const route of state?.routes ?? []) {
    const isShown = (route.params as Closable | undefined)?.whenClosed === shown?.whenClosed
    if (isShown) return { source: route.key, target: state?.key }
    const inside = route.state && findShown(route.state)
    if (inside) return inside
  }
}

/** Whether the app itself is visible: no popup, no web page, no sign-in. */
function isFree(state = rootState()): boolean {
  const route = state?.routes[state.index ?? 0]
  return !!route && (route.name === LAYER_BELOW || (!!route.state && isFree(route.state)))
}

function isGoodTime(popup: WaitingPopup, newest?: WaitingPopup): boolean {
  if (isStarting && popup.kind !== 'mustAnswer') return false
  if (popup.isGoodTime) return popup.isGoodTime()
  return checkForValidRoute() && (popup.kind === 'mustAnswer' || popup === newest || isAtHome())
}

/** Puts the open popup back into the queue if a match, a link or a new start has removed it unanswered. */
function takeBackLost() {
  if (!shown || findShown()) return
  waiting.unshift(shown.popup)
  shown = undefined
}

function settle() {
  const settled = whenSettled
  whenSettled = []
  for (const goOn of settled) goOn()
}

/** Returns whether the popup's code is there. If not, loads it, and then calls `goOn`. */
function ensureLoaded(route: PopupRoute, goOn: () => void): boolean {
  if (loaded.has(route) || !services.loadPopup) return true
  const add = () => void loaded.add(route)
  services
    .loadPopup(route)
    .then(add)
    .then(goOn, () => setTimeout(showNext, RETRY_MS))
  return false
}

function showNext(newest?: WaitingPopup) {
  takeBackLost()
  if (shown || !isFree()) return
  const inOrder = KINDS.flatMap((kind) => waiting.filter((popup) => popup.kind === kind))
  // Everything waits behind what must be answered, also while that can't be shown.
  const candidates = inOrder[0]?.kind === 'mustAnswer' ? inOrder.slice(0, 1) : inOrder
  const popup = candidates.find((candidate) => isGoodTime(candidate, newest))
  if (!popup) return
  if (!ensureLoaded(popup.route, () => showNext(newest))) return
  const whenClosed = () => {
    if (shown?.whenClosed !== whenClosed) return
    shown = undefined
    popup.whenClosed?.()
    settle()
    showNextSoon()
  }
  waiting = waiting.filter((other) => other !== popup)
  shown = { popup, whenClosed }
  const open = navigate as (route: string, parameters: object) => void
  open(popup.route, { ...popup.parameters, whenClosed })
}

/** Another screen is in front: there may be room for what waits. */
export function showNextSoon(): void {
  clearTimeout(timer)
  if (shown || waiting.length > 0) timer = setTimeout(showNext, PAUSE_MS)
}

/** Shows the popup as soon as it is its turn. Each is there until its learner closes it, or `withdraw` takes it back. */
export function popUp(popup: WaitingPopup): void {
  takeBackLost()
  waiting = [...waiting.filter(({ key }) => key !== popup.key), popup]
  showNext(popup)
}

/** Removes outdated popups, whether waiting or open. */
export function withdraw(isOver: (popup: WaitingPopup) => boolean): void {
  waiting = waiting.filter((popup) => !isOver(popup))
  if (shown && isOver(shown.popup)) {
    const place = findShown()
    shown = undefined
    if (place) navigationRef.dispatch({ ...CommonActions.goBack(), ...place })
  }
  settle()
  showNextSoon()
}

/** Removes popups that were answered elsewhere in the app. */
export function countAsClosed(isAnswered: (popup: WaitingPopup) => boolean): void {
  for (const popup of waiting.filter(isAnswered)) popup.whenClosed?.()
  withdraw(isAnswered)
}

/** During a start, shows only what must be answered: the rest is still coming in, and has an order, too. */
export function setStarting(value: boolean): void {
  isStarting = value
  showNextSoon()
}

export const isOnShow = (key: string): boolean => shown?.popup.key === key

/** Resolves when no popup is left that must be answered. Await it before leading the learner to another screen. */
export async function allAnswered(): Promise<void> {
  const isOpen = () => [...waiting, ...(shown ? [shown.popup] : [])].some(({ kind }) => kind === 'mustAnswer')
  while (isOpen()) await new Promise<void>((resolve) => whenSettled.push(resolve))
}
