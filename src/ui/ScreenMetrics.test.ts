import { Dimensions, PixelRatio } from 'react-native'
import { type Device, measureScreen, ScreenMetrics } from './ScreenMetrics'

const device = (os: string, width: number, height: number, others: Partial<Device> = {}) => {
  const window = { width, height }
  return measureScreen({ os, window, screen: window, isIPhoneX: false, ...others })
}

test('iPhones leave room for their notch, island or plain status bar', () => {
  const island = device('ios', 393, 852)
  expect(island).toMatchObject({ statusBarHeight: 50, paddingBottomHeight: 34, topAreaHeight: 94 })
  expect(island.SafeAreaWithHeader.vh).toBeCloseTo(7.24)
  expect(device('ios', 375, 812, { isIPhoneX: true })).toMatchObject({ statusBarHeight: 44, paddingBottomHeight: 34 })
  const plain = device('ios', 320, 568)
  expect(plain).toMatchObject({ statusBarHeight: 20, paddingBottomHeight: 0 })
  expect(plain.SafeAreaWithHeader).toEqual({ vh: 5.04, vw: 3.2 })
})

test('areas on Android leave out the system bar and the bars of the app', () => {
  const metrics = device('android', 400, 800, { statusBarHeight: 24 })
  expect(metrics).toMatchObject({ statusBarHeight: 0, topAreaHeight: 56 })
  const heights = {
    AllArea: 7.76,
    SafeArea: 7.76,
    SafeAreaWithTabs: 7.27,
    SafeAreaWithHeader: 7.2,
    SafeAreaWithHeaderAndTabs: 6.71,
    SafeAreaWithBigHeaderBoth: 6.44,
  }
  for (const [area, vh] of Object.entries(heights))
    expect(metrics[area as keyof typeof heights]).toEqual({ vh: expect.closeTo(vh), vw: 4 })
})

test.each([
  [320, 3, 'tinyScreen'],
  [321, 2, 'smallScreen'],
  [375, 3, 'mediumScreen'],
  [540, 2, 'mediumScreen'],
  [541, 2, 'bigScreen'],
])('a window %i wide at pixel ratio %i is a %s', (width, ratio, size) => {
  jest.spyOn(Dimensions, 'get').mockReturnValue({ width, height: 800, scale: ratio, fontScale: 1 })
  jest.spyOn(PixelRatio, 'get').mockReturnValue(ratio)
  expect(ScreenMetrics.getDisplaySize()).toBe(size)
})
