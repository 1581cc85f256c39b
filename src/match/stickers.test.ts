import { GameConstants } from '#/core/GameConstants'
import { StickerTable } from './stickers'

test('every device draws the same sticker for a number', () => {
  expect(StickerTable).toHaveLength(147)
  const { ALL_STICKER_CATEGORYS: sets } = GameConstants
  for (const { name, stickerNumbers } of Object.values(sets))
    for (const number of stickerNumbers) expect(StickerTable[number].name).toMatch(`${name}_`)
  expect([0, 34, 37, 69, 83, 111, 120, 146].map((number) => StickerTable[number].name)).toEqual(
    'panda_add rufo_1 devil_3 fox_17 igel_14 pap_10 panda_thumbs_up cat_18'.split(' '),
  )
})
