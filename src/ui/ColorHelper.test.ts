import { ColorHelper } from './ColorHelper'

test.each([
  ['#36a9e1', 0.5, 'rgba(54,169,225,0.5)'],
  ['F80', 2, 'rgba(255,136,0,1)'],
  [undefined, -1, 'rgba(255,255,255,0)'],
  ['#nocolour', 1, 'rgba(0,0,0,1)'],
])('getRGBAStringFromHex turns %s at opacity %d into %s', (hex, alpha, rgba) => {
  expect(ColorHelper.getRGBAStringFromHex(hex, alpha)).toBe(rgba)
})

test.each([
  ['#36a9e1', -35, '#1386be'],
  ['36a9e1', 100, '#9affff'],
  ['#12be40', -25, '#00a527'],
])('lightenDarkenColor turns %s, by %i, into %s', (hex, amount, moved) => {
  expect(ColorHelper.lightenDarkenColor(hex, amount)).toBe(moved)
})
