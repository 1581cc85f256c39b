import { fireEvent, render, screen } from '@testing-library/react-native'
import type { ComponentProps } from 'react'
import { Header } from './Header'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))
jest.mock('#/platform/files', () => ({}))

const act = jest.fn()

test.each<[string, ComponentProps<typeof Header>, string[], string[]]>([
  ['a title and stars shows the title', { title: 'Words', stars: 3, onBack: act }, ['Words'], ['Back']],
  ['an empty title and stars shows the stars', { title: '', stars: 3 }, ['3 stars'], []],
  ['neither stars nor a title shows only the bar', { title: '', stars: 0, onBack: act }, [], []],
  ['no progress yet shows only the bar', { progress: 0, onBack: act }, [], []],
  ['some progress shows the back button', { progress: 0.1, onBack: act }, [], ['Back']],
  ['a title of 30 letters shows all of it', { title: 'x'.repeat(30) }, ['x'.repeat(30)], []],
  ['a title of 31 letters shows it cut off', { title: 'x'.repeat(31) }, [`${'x'.repeat(28)}...`], []],
  [
    'a button that has no action doesn’t show it',
    { drawerTitle: 'Courses', onClose: act, buttonRight: 'md-add' },
    ['Courses'],
    ['Close'],
  ],
])('a header with %s', (_, props, texts, buttons) => {
  render(<Header {...props} />)
  expect(screen.queryAllByText(/\w/).map(({ props }) => props.children)).toEqual(texts)
  expect(screen.queryAllByRole('button').map(({ props }) => props.accessibilityLabel)).toEqual(buttons)
})

test('a header with several titles opens a list of them, and reports the chosen one', () => {
  const chosen = jest.fn()
  render(<Header title={['Trade', 'Office']} titleDropdownDefaultIndex={1} titleDropdownOnSelect={chosen} />)
  expect(screen.queryByText('Trade')).toBeNull()
  fireEvent.press(screen.getByText('Office'))
  fireEvent.press(screen.getByText('Trade'))
  expect(chosen).toHaveBeenCalledWith(0, 'Trade')
  expect(screen.queryByText('Trade')).toBeNull()
})
