import { fireEvent, render, screen } from '@testing-library/react-native'
import { TextInput } from './TextInput'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))

test('a new label empties the field and tells its owner, unless the text is to stay', () => {
  const changed = jest.fn()
  const { rerender } = render(<TextInput label="Mail" onChangeText={changed} />)
  fireEvent.changeText(screen.getByLabelText('Mail'), 'mara')
  rerender(<TextInput label="Adresse" noLabelDeletion onChangeText={changed} />)
  expect(changed.mock.calls).toEqual([['mara']])
  rerender(<TextInput label="Password" onChangeText={changed} />)
  expect(changed.mock.calls).toEqual([['mara'], ['']])
})

test('a text that is too long is counted, not cut', () => {
  const changed = jest.fn()
  render(<TextInput label="Name" onChangeText={changed} />)
  fireEvent.changeText(screen.getByLabelText('Name'), 'Mara from the mountains')
  expect(changed).toHaveBeenCalledWith('Mara from the mountains')
  expect(screen.getByText('23 / 15')).toBeOnTheScreen()
})
