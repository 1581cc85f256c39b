import type { ComponentType } from 'react'
import type { Metrics } from 'react-native-safe-area-context'

/** A browser keeps its bars outside the window. */
export const getWindowMetrics = (): Metrics | null => null
export const useWindowMetrics = getWindowMetrics

/** On a phone that lies on its side, the app has only the middle of the window. */
export const getWindowSize = () => ({ width: document.body.clientWidth, height: document.body.clientHeight })

const heightAtStart = getWindowSize().height
/** Browsers of 2022 drop a height whose unit they don't know, and an exercise card would lose its picture. */
const canGrow = globalThis.CSS?.supports('height', '100dvh')
/** Returns a height that grows with the window: when the app was opened on a phone on its side, which is then turned. */
export const grown = (height: number) =>
  canGrow ? (`calc(${height}px + max(0px, 100dvh - ${heightAtStart}px))` as unknown as number) : height

export const afterMeasuring = (load: () => ComponentType<object>) => load()
