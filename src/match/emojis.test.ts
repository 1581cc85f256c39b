import { loadEmojis } from './emojis'

test('emojis keep the names and places that are sent to other devices', async () => {
  const { categories, glyphs } = await loadEmojis()
  expect(Object.keys(categories).join()).toBe('people,nature,food,activities,travel,objects,symbols,flags')
  expect(categories.people.slice(7, 13).join()).toBe('joy,slightly_smiling_face,upside_down_face,wink,blush,innocent')
  expect(categories.activities).toHaveLength(84)
  expect(glyphs.get('smiley')).toBe('😃')
  expect(glyphs.get('100')).toBe('💯')
})
