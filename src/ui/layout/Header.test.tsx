import { fireEvent, render, screen } from '@testing-library/react-native'
import type { ComponentProps } from 'react'
import { Header } from './Header'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))
jest.mock('#/platform/files', () => ({}))

const act = jest.fn()

test.each<[string, ComponentProps<typeof Header>, string[], string[]]>([
  ['a title wins over stars', { title: 'Words', stars: 3, onBack: act }, ['Words'], ['Back']],
  ['an empty title leaves the stars', { title: '', stars: 3 }, ['3 stars'], []],
  ['no stars, no title: the bar alone', { title: '', stars: 0, onBack: act }, [], []],
  ['no progress yet: the bar alone', { progress: 0, onBack: act }, [], []],
  ['a progress with its way back', { progress: 0.1, onBack: act }, [], ['Back']],
  ['a title of 30 letters', { title: 'x'.repeat(30) }, ['x'.repeat(30)], []],
  ['a title of 31 letters', { title: 'x'.repeat(31) }, [`${'x'.repeat(28)}...`], []],
  ['half a button is none', { drawerTitle: 'Courses', onClose: act, buttonRight: 'md-add' }, ['Courses'], ['Close']],
])('%s', (_, props, texts, buttons) => {
  render(<Header {...props} />)
  expect(screen.queryAllByText(/\w/).map(({ props }) => props.children)).toEqual(texts)
  expect(screen.queryAllByRole('button').map(({ props }) => props.accessibilityLabel)).toEqual(buttons)
})

test('a list of titles opens, and tells which one was chosen', () => {
  const chosen = jest.fn()
  render(<Header title={['Trade', 'Office']} titleDropdownDefaultIndex={1} titleDropdownOnSelect={chosen} />)
  expect(screen.queryByText('Trade')).toBeNull()
  fireEvent.press(screen.getByText('Office'))
  fireEvent.press(screen.getByText('Trade'))
  expect(chosen).toHaveBeenCalledWith(0, 'Trade')
  expect(screen.queryByText('Trade')).toBeNull()
})
