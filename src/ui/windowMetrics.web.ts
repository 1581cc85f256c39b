import type { ComponentType } from 'react'
import type { Metrics } from 'react-native-safe-area-context'

/** A browser keeps its bars outside the window. */
export const getWindowMetrics = (): Metrics | null => null
export const useWindowMetrics = getWindowMetrics

export const afterMeasuring = (load: () => ComponentType<object>) => load()
