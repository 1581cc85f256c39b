import type { Logger } from '#/core/Logger'
import { loadSound } from '#/platform/sound'
import { Playback } from './Playback'

/** A device whose sounds are there, and end, when the test says so. */
function setUp() {
  const log: string[] = []
  const loads = new Map<string, (duration: number | null) => void>()
  const ends = new Map<string, (how: 'finished' | 'stopped') => void>()
  jest.mocked(loadSound).mockImplementation(async (source) => {
    const name = String(source)
    const duration = await new Promise<number | null>((resolve) => loads.set(name, resolve))
    if (duration === null) throw new Error('no file')
    const stop = () => ends.get(name)?.('stopped')
    return {
      duration,
      setSpeed() {},
      stop,
      release() {
        stop()
        log.push(`${name} freed`)
      },
      play(options) {
        log.push(`${name} plays${options?.speed === 0.5 ? ' slowly' : ''}`)
        return new Promise((resolve) => ends.set(name, resolve))
      },
    }
  })
  const logger = { logInfo: (_error: Error, id: string) => log.push(id) } as unknown as Logger
  const playback = new Playback(logger, { loading: ['LOAD', 'LOAD_NEXT'], left: ['LEFT', 'left'] })
  const settle = async (step?: () => void) => {
    step?.()
    await new Promise(setImmediate)
    return log.splice(0)
  }
  const load = (name: string, duration: number | null) => settle(() => loads.get(name)?.(duration))
  return { playback, log, load, settle, end: (name: string) => settle(() => ends.get(name)?.('finished')) }
}

test('a word and its sentence follow each other, and their whole time is known at the start', async () => {
  const { playback, log, load, end } = setUp()
  const onStart = (duration: number) => log.push(`${duration} ms`)
  void playback.play(['word', 'sentence'], { speed: 0.5, onStart, onEnd: () => log.push('end') })
  expect(await load('word', 1000)).toEqual([])
  expect(await load('sentence', 2000)).toEqual(['6000 ms', 'word plays slowly'])
  expect(await end('word')).toEqual(['sentence plays slowly'])
  expect(await end('sentence')).toEqual(['word freed', 'sentence freed', 'end'])
})

test('a sound that loads after a stop or a newer start is freed without playing', async () => {
  const { playback, load, settle } = setUp()
  void playback.play(['first'])
  void playback.play(['second'])
  expect(await load('first', 1000)).toEqual(['first freed'])
  expect(await load('second', 1000)).toEqual(['second plays'])
  expect(await settle(() => playback.stop())).toEqual(['second freed'])
  void playback.play(['third'])
  playback.stop()
  expect(await load('third', 1000)).toEqual(['third freed'])
})

test('a sentence that loads after the card has gone is freed without playing', async () => {
  const { playback, load, end, settle } = setUp()
  void playback.play(['word', 'sentence'])
  await load('word', 1000)
  expect(await end('word')).toEqual([])
  expect(await settle(() => playback.stop())).toEqual(['word freed'])
  expect(await load('sentence', 1000)).toEqual(['sentence freed', 'LEFT'])
})

test('a missing sound ends the playback', async () => {
  const { playback, log, load, end } = setUp()
  const onEnd = () => log.push('end')
  void playback.play(['word'], { onEnd })
  expect(await load('word', null)).toEqual(['LOAD', 'end'])
  void playback.play(['word', 'sentence'], { onEnd })
  await load('word', 1000)
  expect(await load('sentence', null)).toEqual(['LOAD_NEXT'])
  expect(await end('word')).toEqual(['word freed', 'end'])
})
