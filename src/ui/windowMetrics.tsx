import { type ComponentType, useSyncExternalStore } from 'react'
import { Dimensions } from 'react-native'
import { initialWindowMetrics, type Metrics, SafeAreaListener } from 'react-native-safe-area-context'

let metrics = initialWindowMetrics
const listeners = new Set<() => void>()

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

function setWindowMetrics(next: Metrics) {
  metrics = next
  for (const listener of listeners) listener()
}

/** How large the window is, and how much of each side the system covers; null until the system has told. */
export const getWindowMetrics = (): Metrics | null => metrics

export const useWindowMetrics = (): Metrics | null => useSyncExternalStore(subscribe, getWindowMetrics)

/** What the app fills. */
export const getWindowSize = () => Dimensions.get('window')
export const getAppLeft = () => 0
/** A height that was measured by the window, as it is now. */
export const grown = (height: number) => height

function Measured({ load, props }: { load: () => ComponentType<object>; props: object }) {
  const Shown = useWindowMetrics() && load()
  return <SafeAreaListener onChange={setWindowMetrics}>{Shown && <Shown {...props} />}</SafeAreaListener>
}

/**
 * The root of an app. Screens take their measures while their modules load, and phones load a module when it is first
 * used: `load` is called as soon as there is something to measure by, and once.
 */
export function afterMeasuring(load: () => ComponentType<object>): ComponentType<object> {
  let loaded: ComponentType<object> | undefined
  const loadOnce = () => {
    loaded ??= load()
    return loaded
  }
  return (props) => <Measured load={loadOnce} props={props} />
}
