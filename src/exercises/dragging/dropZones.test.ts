import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { zoneAt } from './dropZones'

const { vw, vh } = ScreenMetrics.SafeAreaWithHeader

test.each([
  ['the middle of the first zone', 25, 15, 0],
  ['the second one', 75, 15, 1],
  ['the fourth one', 75, 45, 3],
  ['what is drawn of the third one above its surroundings', 25, 39, 2],
  ['what is drawn of the third one within the surroundings of the first one', 25, 36, 2],
  ['the surroundings of the third one', 25, 64, 2],
  ['the left edge of the third one', 4.9, 64, -1],
  ['the right edge of the third one', 49.1, 64, -1],
  ['the bottom of the third one', 25, 65.1, -1],
  ['the words below the zones', 25, 80, -1],
])('zoneAt returns the right zone for a drop on %s', (_, x, y, zone) => {
  const mirrored = zone < 0 ? -1 : [1, 0, 3, 2][zone]
  expect(zoneAt({ x: x * vw, y: y * vh }, false)).toBe(zone)
  expect(zoneAt({ x: x * vw, y: y * vh }, true)).toBe(mirrored)
})
