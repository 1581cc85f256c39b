import { Dimensions, PixelRatio, Platform } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { getWindowMetrics, getWindowSize } from './windowMetrics'

interface Size {
  width: number
  height: number
}

export interface Device {
  os: string
  window: Size
  screen: Size
  /** What the system reports on Android. */
  statusBarHeight?: number
  /** A phone with a notch above and a home indicator below. */
  isIPhoneX: boolean
}

export const TAB_BAR_HEIGHT = 49
const BIG_TITLE_HEIGHT = 76

/** Heights of the bars, and for each part of the screen the hundredths of its height and width. */
export function measureScreen({ os, window, screen, statusBarHeight: reported, isIPhoneX }: Device) {
  const sides = [window.width, window.height, screen.width, screen.height]
  const hasIsland = sides.includes(852) || sides.includes(932)
  const isIOS = os === 'ios'

  const headerHeight = isIOS ? 44 : 56
  const statusBarHeight = isIOS ? (isIPhoneX ? 44 : hasIsland ? 50 : 20) : 0
  const androidStatusBarHeight = isIOS ? 0 : (reported ?? 0)
  const paddingBottomHeight = isIOS && (isIPhoneX || hasIsland) ? 34 : 0

  const area = (...bars: number[]) => ({
    vh: bars.reduce((height, bar) => height - bar, window.height - androidStatusBarHeight) / 100,
    vw: window.width / 100,
  })
  const topAreaHeight = statusBarHeight + headerHeight
  return {
    statusBarHeight,
    androidStatusBarHeight,
    headerHeight,
    topAreaHeight,
    paddingBottomHeight,
    bigTitleHeightBoth: BIG_TITLE_HEIGHT,
    bigTitleBothTopAreaHeight: BIG_TITLE_HEIGHT + topAreaHeight,
    isWideDisplay: window.width > 750,
    AllArea: area(),
    SafeArea: area(paddingBottomHeight),
    SafeAreaWithTabs: area(TAB_BAR_HEIGHT, paddingBottomHeight),
    SafeAreaWithHeader: area(topAreaHeight, paddingBottomHeight),
    SafeAreaWithHeaderAndTabs: area(topAreaHeight, TAB_BAR_HEIGHT, paddingBottomHeight),
    SafeAreaWithBigHeaderBoth: area(topAreaHeight, BIG_TITLE_HEIGHT, paddingBottomHeight),
  }
}

/** Reads the window at each call, unlike the measures. */
function getDisplaySize() {
  const { width } = getWindowSize()
  const { TINY, SMALL, MEDIUM, BIG } = AppConfig.SCREEN_SIZES
  if (width <= 320) return TINY
  if (width <= 375 && PixelRatio.get() < 3) return SMALL
  return width <= 540 ? MEDIUM : BIG
}

const metrics = getWindowMetrics()
const bottomInset = metrics?.insets.bottom ?? 0

function thisDevice(): Device {
  const window = getWindowSize()
  return {
    os: Platform.OS,
    // An Android window also covers the navigation bar, which the app leaves free.
    window:
      Platform.OS === 'android' && metrics
        ? { width: window.width, height: metrics.frame.height - bottomInset }
        : window,
    screen: Dimensions.get('screen'),
    statusBarHeight: metrics?.insets.top,
    isIPhoneX: bottomInset > 0 && ![852, 932].includes(window.height),
  }
}

/** Taken once, when the system has told its measures: turning the phone or resizing the window changes nothing. */
export const ScreenMetrics = {
  ...measureScreen(thisDevice()),
  androidNavigationBarHeight: Platform.OS === 'android' ? bottomInset : 0,
  getDisplaySize,
}
