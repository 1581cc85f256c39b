import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { Logger } from '#/core/Logger'
import { WordModel } from '#/core/records/WordModel'
import { loadSound } from '#/platform/sound'
import { AudioPlay } from './AudioPlay'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false, onAppStateChange: () => () => {} }))

beforeEach(() => jest.useFakeTimers())

test('a second tap on the sound button stops the word and its sentence, and a third one plays them again', async () => {
  const play = jest.fn(() => new Promise<'finished'>(() => {}))
  const release = jest.fn()
  jest.mocked(loadSound).mockResolvedValue({ duration: 1000, play, release, setSpeed() {}, stop() {} })
  const word = WordModel.createFromObject({ Soundfile: '/dog.mp3', SoundfileSentence: '/dog_s.mp3' }, 'de')
  const logger = { logInfo() {} } as unknown as Logger
  render(<AudioPlay word={word} audio="both" size={100} color="#64d950" logger={logger} />)

  const counts: number[][] = []
  for (let tap = 0; tap < 3; tap++) {
    await act(async () => fireEvent.press(screen.getByRole('button')))
    counts.push([play.mock.calls.length, release.mock.calls.length])
  }
  expect(counts).toEqual([
    [1, 0],
    [1, 2],
    [2, 2],
  ])
})
