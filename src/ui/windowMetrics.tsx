import { type ComponentType, type ReactNode, useSyncExternalStore } from 'react'
import { Dimensions, Platform, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { initialWindowMetrics, type Metrics, SafeAreaListener } from 'react-native-safe-area-context'

interface Place {
  left: number
  top: number
  /** Less than 1 where the app is shown smaller than it is. */
  scale: number
}

const WHOLE_WINDOW: Place = { left: 0, top: 0, scale: 1 }

let metrics = initialWindowMetrics
/** As it was at the start: an iPhone's window can change its size, and the app keeps its measures. */
let firstFrame = metrics?.frame
let isFilled = false
let place = WHOLE_WINDOW
const listeners = new Set<() => void>()

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

function findPlace(): Place {
  if (Platform.OS !== 'ios' || !metrics || !firstFrame || isFilled) return WHOLE_WINDOW
  const { width, height } = metrics.frame
  // After a film, the window takes a moment to turn back.
  if (width === firstFrame.height && height === firstFrame.width) return WHOLE_WINDOW
  const scale = Math.min(1, width / firstFrame.width, height / firstFrame.height)
  return { left: (width - scale * firstFrame.width) / 2, top: (height - scale * firstFrame.height) / 2, scale }
}

function updatePlace() {
  place = findPlace()
  for (const listener of listeners) listener()
}

function setWindowMetrics(next: Metrics) {
  metrics = next
  firstFrame ??= next.frame
  updatePlace()
}

/** Call it before the window is turned for a film, which takes all of it. */
export function fillWindow(isWanted: boolean) {
  isFilled = isWanted
  updatePlace()
}

/** How large the window is, and how much of each side the system covers; null until the system has told. */
export const getWindowMetrics = (): Metrics | null => metrics

export const useWindowMetrics = (): Metrics | null => useSyncExternalStore(subscribe, getWindowMetrics)

/** The app's size. While an iPhone's app starts, `Dimensions` may tell the whole screen's size. */
export const getWindowSize = () => (Platform.OS === 'ios' && firstFrame) || Dimensions.get('window')
/** Only browsers need it: their window may grow. */
export const grown = (height: number) => height

/** Where the app lies in the window. Touches and `measure` count in the window's units, from its corner. */
export const getAppPlace = () => place

/** Goes around all that the window shows: on an iPhone, the app keeps its size, in the middle. */
export function AppArea({ children, style }: { children: ReactNode; style?: StyleProp<ViewStyle> }) {
  const current = useSyncExternalStore(subscribe, getAppPlace)
  if (Platform.OS !== 'ios') return children
  const { width, height } = getWindowSize()
  const size = current === WHOLE_WINDOW ? styles.whole : { width, height, transform: [{ scale: current.scale }] }
  return (
    <View style={styles.window}>
      <View style={[size, style]}>{children}</View>
    </View>
  )
}

function Measured({ load, props }: { load: () => ComponentType<object>; props: object }) {
  const Shown = useWindowMetrics() && load()
  return (
    <SafeAreaListener onChange={setWindowMetrics} style={Platform.OS === 'ios' && styles.around}>
      <AppArea style={styles.app}>{Shown && <Shown {...props} />}</AppArea>
    </SafeAreaListener>
  )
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

const styles = StyleSheet.create({
  window: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  whole: { flex: 1, alignSelf: 'stretch' },
  around: { backgroundColor: '#e7eaeb' },
  app: { backgroundColor: '#fff' },
})
