import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { zoneAt } from './dropZones'

const { vw, vh } = ScreenMetrics.SafeAreaWithHeader

test.each([
  ['in the middle of the first zone', 25, 15, 0],
  ['in the second zone', 75, 15, 1],
  ['in the fourth zone', 75, 45, 3],
  ['on the top edge of the third zone, above its surroundings', 25, 39, 2],
  ['in the third zone, within the surroundings of the first one', 25, 36, 2],
  ['in the surroundings of the third zone', 25, 64, 2],
  ['left of the third zone’s surroundings', 4.9, 64, -1],
  ['right of the third zone’s surroundings', 49.1, 64, -1],
  ['below the third zone’s surroundings', 25, 65.1, -1],
  ['on the words below all zones', 25, 80, -1],
])('zoneAt returns the right zone, or none, for a drop %s', (_, x, y, zone) => {
  const mirrored = zone < 0 ? -1 : [1, 0, 3, 2][zone]
  expect(zoneAt({ x: x * vw, y: y * vh }, false)).toBe(zone)
  expect(zoneAt({ x: x * vw, y: y * vh }, true)).toBe(mirrored)
})
