import type { Logger } from '#/core/Logger'
import type * as Connectors from './LocalDatabaseConnector'
import type * as DeviceDouble from './testing/deviceDouble'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('./testing/deviceDouble'))

const logger = { logInfo: jest.fn() } as unknown as Logger

/** The app as it starts afresh on what the device holds. */
function start(stored: ReadonlyMap<string, string> = new Map()) {
  jest.resetModules()
  const device: typeof DeviceDouble = require('./testing/deviceDouble')
  for (const [key, value] of stored) device.entries.set(key, value)
  const { LocalDatabaseConnector }: typeof Connectors = require('./LocalDatabaseConnector')
  const connector = new LocalDatabaseConnector(logger)
  return { device, connector, restart: () => start(device.entries) }
}

const commit = (store: Awaited<ReturnType<Connectors.LocalDatabaseConnector['openDatabase']>>) =>
  new Promise((resolve) => store.commit(resolve))

const failure = (code: number, message: string) => expect.objectContaining({ code, message })
const NO_TABLE = failure(2010, 'Table not found. Name: Words')

test('ids of deleted rows are never reused, even after a restart', async () => {
  let { connector, restart } = start()
  await connector.createTable('My Course-é', 'Words', ['ID', 'Word', 'Level', 'Level'])
  await connector.insertMultiple('MyCourse', 'Words', [
    { Word: 'one' },
    { ID: 7, Word: 'seven', Distractors: ['six'] },
    { ID: 7, Word: 'dropped' },
    { ID: '5', Word: 'five' },
    { ID: 0, Word: 'eight' },
  ])
  await connector.insertIfNotExists('MyCourse', 'Words', { ID: 5, Word: 'dropped' })
  await connector.createTable('MyCourse', 'Words', ['Other'])
  const rows = await connector.queryTable('MyCourse', 'Words')
  expect(rows).toEqual([
    { ID: 1, Word: 'one', Level: null },
    { ID: 5, Word: 'five', Level: null },
    { ID: 7, Word: 'seven', Level: null, Distractors: ['six'] },
    { ID: 8, Word: 'eight', Level: null },
  ])
  ;(rows[2].Distractors as string[]).push('changed by a reader')
  await connector.deleteTableRows('MyCourse', 'Words', { ID: 8 })
  ;({ connector, restart } = restart())
  await connector.insertIfNotExists('MyCourse', 'Words', { Word: 'nine' })
  expect(await connector.queryTable('MyCourse', 'Words', { query: (row) => row.ID > 5 })).toEqual([
    { ID: 7, Word: 'seven', Level: null, Distractors: ['six'] },
    { ID: 9, Word: 'nine', Level: null },
  ])
})

test('queries filter, sort and cut; updates keep the id', async () => {
  const { connector } = start()
  await connector.createTable('a', 'Words', [])
  await connector.insertMultiple(
    'a',
    'Words',
    [3, null, 10, 2, 10].map((Order, index) => ({ Order, Kind: index % 2 ? 'x' : '7' })),
  )
  const ids = async (options: object | false) => (await connector.queryTable('a', 'Words', options)).map(({ ID }) => ID)
  expect(await ids(false)).toEqual([1, 2, 3, 4, 5])
  expect(
    await ids({
      query: {},
      sort: [
        ['Order', 'desc'],
        ['ID', 'DESC'],
      ],
      start: 1,
      limit: 3,
    }),
  ).toEqual([3, 1, 4])
  expect(await ids({ query: { Kind: 7, Order: 10 } })).toEqual([3, 5])
  expect(await ids({ query: { Order: null } })).toEqual([2])
  expect(await ids({ query: { Order: undefined } })).toEqual([])

  await connector.updateTable('a', 'Words', {}, (row) => ({ ...row, ID: 99, Kind: 'all' }))
  expect(await ids({ query: { Kind: 'all' } })).toEqual([1, 2, 3, 4, 5])
  await connector.insertOrUpdateMultiple('a', 'Words', 'Order', [null, { Order: 10, Kind: 'b' }, { Order: 11 }])
  expect(await ids({ query: { Kind: 'b' } })).toEqual([3, 5])
  await connector.insertOrUpdateTable('a', 'Words', { ID: 6 }, { Kind: 'c', Order: undefined })
  expect(await connector.queryTable('a', 'Words', { query: { ID: 6 } })).toEqual([{ ID: 6, Order: 11, Kind: 'c' }])
  expect(await connector.getCount('a', 'Words')).toBe(6)

  await connector.alterTable('a', 'Words', 'New', [0])
  expect((await connector.queryTable('a', 'Words')).map((row) => row.New)).toEqual(Array(6).fill([0]))
  await expect(connector.alterTable('a', 'Words', 'New', 1)).rejects.toEqual(
    failure(2021, 'Column already exists. Name: New'),
  )
})

test('queryTable returns no rows for a missing table, and counting or changing its rows fails with code 2010', async () => {
  const { connector, device } = start()
  expect(await connector.queryTable('a', 'Words')).toEqual([])
  await connector.dropTable('a', 'Words')
  expect(logger.logInfo).toHaveBeenCalledWith(
    'Table does not exist. Name: Words',
    'LOCALDATABASECONNECTOR_DROP_TABLE_01',
  )
  await expect(connector.getCount('a', 'Words')).rejects.toEqual(NO_TABLE)
  await expect(connector.insertIfNotExists('a', 'Words', {})).rejects.toEqual(NO_TABLE)
  await expect(connector.updateTable('a', 'Words', {}, (row) => row)).rejects.toEqual(NO_TABLE)
  await expect(connector.alterTable('a', 'Words', 'New', 1)).rejects.toEqual(NO_TABLE)
  expect(device.entries.size).toBe(0)
})

test('a database that can’t be read fails with code 2000 and stays as it is', async () => {
  const { connector, device } = start()
  for (const text of ['{"tables":{"Wor', 'null', '[]']) {
    device.writeElsewhere('a', text)
    await expect(connector.queryTable('a', 'Words')).rejects.toEqual(failure(2000, 'Database error'))
    await expect(connector.createTable('a', 'Words', [])).rejects.toEqual(failure(2000, 'Database error'))
    await expect(connector.openDatabase('a')).rejects.toMatchObject({ code: 999999 })
    expect(device.entries.get('a')).toBe(text)
  }
})

test('writers that overlap all keep their rows', async () => {
  const { connector, restart } = start()
  await connector.createTable('a', 'Words', [])
  const [one, other] = await Promise.all([connector.openDatabase('a'), connector.openDatabase('a')])
  one.insert('Words', { Word: 'one' })
  other.createTable('Other', [])
  other.insert('Words', { Word: 'other' })
  await Promise.all([
    connector.insertIfNotExists('a', 'Words', { Word: 'connector' }),
    commit(one),
    commit(other),
    ...[1, 2, 3].map((time) =>
      connector.changeDatabase('a', async (store) => {
        const count = store.rowCount('Words')
        await new Promise((resolve) => setTimeout(resolve, 5 / time))
        store.insert('Words', { Word: 'slow', count })
      }),
    ),
  ])
  const rows = await restart().connector.queryTable('a', 'Words')
  expect(rows.map(({ Word, count }) => count ?? Word)).toEqual(['connector', 'one', 'other', 3, 4, 5])
})

test('changeDatabase leaves everything as it was when its work fails or the disk is full', async () => {
  const { connector, device } = start()
  await connector.createTable('a', 'Words', [])
  await connector.insertIfNotExists('a', 'Words', { Word: 'old' })
  const unchanged = async () => expect(await connector.queryTable('a', 'Words')).toEqual([{ ID: 1, Word: 'old' }])

  const fault = new Error('fault')
  const failing = connector.changeDatabase('a', (store) => {
    store.deleteRows('Words')
    throw fault
  })
  await expect(failing).rejects.toBe(fault)
  await unchanged()

  device.setFull(true)
  await expect(connector.deleteTableRows('a', 'Words')).rejects.toEqual(failure(2000, 'Database error'))
  const emptied = connector.changeDatabase('a', (store) => store.deleteRows('Words'))
  await expect(emptied).rejects.toEqual(failure(2000, 'Database error'))
  const store = await connector.openDatabase('a')
  store.insert('Words', { Word: 'new' })
  expect(await commit(store)).toBe('disk full')
  await unchanged()

  device.setFull(false)
  expect(await commit(store)).toBeNull()
  expect(await connector.getCount('a', 'Words')).toBe(2)
})

test('an app that dies at any moment leaves the old rows or the new ones', async () => {
  for (let calls = 0; calls < 5; calls++) {
    const { connector, device, restart } = start()
    await connector.createTable('a', 'Words', [])
    await connector.insertMultiple('a', 'Words', [{ Word: 'old' }, { Word: 'old' }])
    device.dieAfter(calls)
    void connector.changeDatabase('a', (store) => {
      store.dropTable('Words')
      store.createTable('Words', [])
      store.insert('Words', { Word: 'new' })
    })
    void connector.insertIfNotExists('a', 'Words', { Word: 'last' })
    await new Promise((resolve) => setTimeout(resolve, 20))
    const words = (await restart().connector.queryTable('a', 'Words')).map(({ Word }) => Word)
    expect(words).toEqual([['old', 'old'], ['new'], ['new', 'last']][Math.min(calls, 2)])
  }
})

test('changes that another window makes to a database are noticed, and not overwritten', async () => {
  const { connector, device } = start()
  const { removeEntries, writeText } = require('./entries') as typeof import('./entries')
  await connector.createTable('a', 'Words', [])
  await connector.insertIfNotExists('a', 'Words', { Word: 'old' })

  // An entry that was put together from parts of another one, with nothing said about its columns and ids.
  await writeText('b', '{"tables":{"Words":{}},"data":{"Words":{}}}')
  await connector.insertIfNotExists('b', 'Words', { Word: 'first' })
  expect(await connector.queryTable('b', 'Words')).toEqual([{ ID: 1, Word: 'first' }])

  device.writeElsewhere('a', device.entries.get('b') as string)
  expect(await connector.queryTable('a', 'Words')).toEqual([{ ID: 1, Word: 'first' }])

  // The other window's news are still on their way when this one writes.
  device.writeElsewhere('a', '{"tables":{"Words":{}},"data":{"Words":{"rows":[{"ID":4,"Word":"fourth"}]}}}', false)
  await connector.insertIfNotExists('a', 'Words', { Word: 'fifth' })
  expect(await connector.queryTable('a', 'Words')).toEqual([
    { ID: 4, Word: 'fourth' },
    { ID: 5, Word: 'fifth' },
  ])

  // A screen here may already have read them.
  const { replaceItem } = device
  jest.spyOn(device, 'replaceItem').mockImplementationOnce(async (...write) => {
    device.writeElsewhere('a', '{"tables":{"Words":{}},"data":{"Words":{"rows":[{"ID":6,"Word":"sixth"}]}}}')
    await connector.queryTable('a', 'Words')
    return replaceItem(...write)
  })
  await connector.insertIfNotExists('a', 'Words', { Word: 'seventh' })
  expect((await connector.queryTable('a', 'Words')).map(({ Word }) => Word)).toEqual(['sixth', 'seventh'])

  const writing = connector.insertIfNotExists('a', 'Words', { Word: 'second' })
  await Promise.all([writing, removeEntries(['b', 'a']), removeEntries(['a', 'b'])])
  expect(await connector.queryTable('a', 'Words')).toEqual([])
  expect(device.entries.size).toBe(0)
})

test('a development build warns when work in changeDatabase waits for its own database', async () => {
  const mode = jest.replaceProperty(process, 'env', { ...process.env, NODE_ENV: 'development' })
  jest.useFakeTimers()
  const warn = jest.spyOn(console, 'warn').mockImplementation()
  const { connector } = start()
  await connector.createTable('a', 'Words', [])
  void connector.changeDatabase('a', () => connector.deleteTableRows('a', 'Words'))
  await jest.advanceTimersByTimeAsync(11_000)
  expect(warn.mock.calls).toEqual([[expect.stringContaining('Work on a waits')]])
  mode.restore()
  jest.useRealTimers()
})
