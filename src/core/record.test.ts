import { defineRecord, field, filled, memory, nested, optional } from './record'

class Badge extends defineRecord(field('id', 'ID', 1), field('name', 'Name', 'none')) {}
class Player extends defineRecord(
  field('id', 'ID', 1),
  field('mail', 'Mail', 'nobody@example.org'),
  filled('stickers', 'Stickers', 3),
  optional('tier', 'Tier', -1, 0),
  optional('friends', 'Friends', () => [] as string[]),
  nested('badge', 'Badge', Badge),
  memory('mood', 'happy'),
) {}

test('only a new record has all defaults; createFromObject fills in `filled`, `optional` and `nested` fields', () => {
  const fresh = new Player()
  expect([fresh.getMail(), fresh.getStickers(), fresh.getTier(), fresh.getMood()]).toEqual([
    'nobody@example.org',
    3,
    0,
    'happy',
  ])

  const read = Player.createFromObject({ ID: 7, Stickers: 0, Tier: null, Mood: 'sad', Other: true })
  expect([read.getMail(), read.getStickers(), read.getTier(), read.getMood()]).toEqual([undefined, 3, -1, 'happy'])
  expect(Player.createFromObject({ Tier: 0 }).getTier()).toBe(0)
  expect(read.getBadge().getName()).toBe('none')

  const made = Player.createFromParams(1, 'a@example.org', undefined, 2, ['Bo'], Badge.createFromParams(4, 'gold'))
  expect([made.getStickers(), made.getTier(), made.getFriends(), made.getBadge().getId()]).toEqual([3, 2, ['Bo'], 4])
})

test('records don’t share their default lists', () => {
  new Player().getFriends().push('Bo')
  Player.createFromObject({}).getFriends().push('Bo')
  expect([new Player().getFriends(), Player.createFromObject({}).getFriends()]).toEqual([[], []])
})

test('a record’s stored form names its keys, leaves out absent values and reads back', () => {
  const player = Player.createFromObject({ ID: 7, Friends: ['Bo'], Badge: { ID: 4, Name: 'gold' } })
  const row = { ID: 7, Stickers: 3, Tier: -1, Friends: ['Bo'], Badge: { ID: 4, Name: 'gold' } }
  expect(Player.serialize(player)).toStrictEqual(row)
  expect(Player.createFromObject(Player.serialize(player))).toEqual(player)

  const { ID, ...withoutId } = row
  expect(Player.serializeWithoutIdMultiple([player])).toStrictEqual([withoutId])
  expect(Player.createFromObjectMultiple([row, row])[1]).toBeInstanceOf(Player)
})
