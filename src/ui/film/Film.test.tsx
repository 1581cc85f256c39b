import { act, render } from '@testing-library/react-native'
import { setAudioModeAsync } from 'expo-audio'
import { createRef } from 'react'
import { AppState } from 'react-native'
import { Film } from './Film'
import type { FilmHandle } from './filmProps'

const mockPlayer = {
  status: 'readyToPlay',
  playing: false,
  listeners: {} as Record<string, ((event: object) => void)[]>,
  addListener(name: string, listener: (event: object) => void) {
    mockPlayer.listeners[name] = [...(mockPlayer.listeners[name] ?? []), listener]
    return { remove() {} }
  },
  /** As the system does it, too. */
  turn(isPlaying: boolean) {
    if (mockPlayer.playing === isPlaying) return
    mockPlayer.playing = isPlaying
    for (const tell of mockPlayer.listeners.playingChange ?? []) tell({ isPlaying })
  },
  play: () => mockPlayer.turn(true),
  pause: () => mockPlayer.turn(false),
}
jest.mock('expo-video', () => ({ useVideoPlayer: () => mockPlayer, VideoView: () => null }))
jest.mock('expo-audio', () => ({ setAudioModeAsync: jest.fn(async () => {}) }))

const onPlayback = jest.fn()
const handle = createRef<FilmHandle>()
const film = (paused: boolean) => (
  <Film ref={handle} uri="film.mp4" paused={paused} onPlayback={onPlayback} {...NO_LISTENERS} />
)
const NO_LISTENERS = { onLoad() {}, onProgress() {}, onEnd() {}, onError() {} }
let turnTo: (state: string) => void

beforeEach(() => {
  jest.useFakeTimers()
  onPlayback.mockClear()
  Object.assign(mockPlayer, { status: 'readyToPlay', playing: false, listeners: {} })
  const hearers: ((state: never) => void)[] = []
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_, hearer) => {
    hearers.push(hearer as never)
    return { remove() {} }
  })
  turnTo = (state) => {
    for (const hear of hearers) hear(state as never)
  }
})

test.each<[string, () => void, boolean[]]>([
  ['reports a pause by a phone call', () => mockPlayer.turn(false), [false]],
  [
    'doesn’t report a pause by a slow connection',
    () => {
      mockPlayer.status = 'loading'
      mockPlayer.turn(false)
    },
    [],
  ],
  [
    'doesn’t report a pause by a seek',
    () => {
      handle.current?.seek(60)
      mockPlayer.turn(false)
    },
    [],
  ],
  [
    'doesn’t report a pause of a moment',
    () => {
      mockPlayer.turn(false)
      mockPlayer.turn(true)
    },
    [],
  ],
  [
    'doesn’t report a pause when the app goes to the background',
    () => {
      turnTo('background')
      mockPlayer.turn(false)
    },
    [],
  ],
])('a film %s', async (_, happen, told) => {
  await render(film(false))
  await act(() => jest.advanceTimersByTimeAsync(2000))
  await act(happen)
  await act(() => jest.advanceTimersByTimeAsync(2000))
  expect(onPlayback.mock.calls.flat()).toEqual(told)
})

test('onPlayback reports a headset’s play button, but not the app’s own pause', async () => {
  const { rerender } = await render(film(false))
  await rerender(film(true))
  await act(() => jest.advanceTimersByTimeAsync(2000))
  expect(onPlayback).not.toHaveBeenCalled()
  mockPlayer.turn(true)
  await act(() => jest.advanceTimersByTimeAsync(2000))
  expect(onPlayback).toHaveBeenCalledWith(true)
})

test('closing a playing film lets words play beside the user’s music again', async () => {
  const { unmount } = await render(film(false))
  jest.mocked(setAudioModeAsync).mockClear()
  await unmount()
  expect(setAudioModeAsync).toHaveBeenCalledWith(expect.objectContaining({ interruptionMode: 'mixWithOthers' }))
})
