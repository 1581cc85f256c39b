import { createAudioPlayer } from 'expo-audio'
import { loadSound } from './sound'

jest.unmock('./sound')
jest.mock('expo-audio', () => ({ createAudioPlayer: jest.fn(), setAudioModeAsync: async () => {} }))

test('releasing a sound frees its player, and stopping it later does no harm', async () => {
  let isFreed = false
  const use = () => {
    if (isFreed) throw new Error('There is no native player any more')
  }
  const player = {
    isLoaded: true,
    duration: 1,
    addListener: use,
    setPlaybackRate: use,
    play: use,
    pause: use,
    remove: use,
    seekTo: async () => use(),
    release() {
      isFreed = true
    },
  }
  jest.mocked(createAudioPlayer).mockReturnValue(player as never)

  const sound = await loadSound('file:///word.mp3')
  const end = sound.play()
  sound.release()
  expect(await end).toBe('stopped')
  expect(isFreed).toBe(true)
  sound.stop()
  sound.release()
})
