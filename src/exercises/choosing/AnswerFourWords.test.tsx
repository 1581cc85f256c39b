import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { WordModel } from '#/core/records/WordModel'
import { AnswerFourWords } from './AnswerFourWords'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))

const words = ['cat', 'dog', 'cow', 'dog'].map((Word, ID) => WordModel.createFromObject({ ID, Word }, 'en'))

const reports: string[] = []
const grid = {
  activeWord: words[1],
  words,
  correctAnswerGiven: () => void reports.push('right'),
  wrongAnswerGiven: () => void reports.push('wrong'),
  wrongAnswerFeedback: () => void reports.push('seen'),
}
const choose = (...places: number[]) => {
  for (const place of places) fireEvent.press(screen.getAllByRole('button')[place])
}

beforeEach(() => {
  jest.useFakeTimers()
  reports.length = 0
})

test('a wrong option can be chosen only once, even if its text is right, and the right one always', () => {
  render(<AnswerFourWords {...grid} />)
  choose(0, 0, 3, 2, 1, 1)
  expect(reports).toEqual(['seen', 'wrong', 'seen', 'wrong', 'seen', 'wrong', 'right', 'right'])
})

test('after a wrong choice, no option can be chosen while the right one is revealed', () => {
  const { rerender } = render(<AnswerFourWords {...grid} timeoutWhenWrong={1000} />)
  choose(0, 1)
  expect(reports).toEqual(['seen'])
  act(() => jest.advanceTimersByTime(400))
  choose(1)
  expect(reports).toEqual(['seen', 'wrong'])
  act(() => jest.advanceTimersByTime(1200))
  rerender(<AnswerFourWords {...grid} activeWord={words[2]} timeoutWhenWrong={1000} />)
  choose(2)
  expect(reports).toEqual(['seen', 'wrong', 'right'])
})

test('a grid that is taken away while it shows the right option reports nothing more', () => {
  const { unmount } = render(<AnswerFourWords {...grid} timeoutWhenWrong={1000} />)
  choose(0)
  unmount()
  jest.runAllTimers()
  expect(reports).toEqual(['seen'])
})
