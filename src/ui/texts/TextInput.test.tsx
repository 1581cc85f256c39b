import { fireEvent, render, screen } from '@testing-library/react-native'
import { TextInput } from './TextInput'

jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))

test('changing the label empties the field and calls `onChangeText`, unless `noLabelDeletion` is set', () => {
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

test('onChangeText gets the cleaned text at once, while the field shows it only after it was left', () => {
  const changed = jest.fn()
  const clean = (text: string) => text.replaceAll(' ', '')
  const field = () => screen.getByLabelText('Name')
  const { rerender } = render(<TextInput label="Name" value="" onChangeText={changed} clean={clean} />)
  fireEvent(field(), 'focus')
  fireEvent.changeText(field(), 'ni hao')
  expect(changed).toHaveBeenCalledWith('nihao')
  rerender(<TextInput label="Name" value="nihao" onChangeText={changed} clean={clean} />)
  expect(field()).toHaveProp('value', 'ni hao')
  fireEvent(field(), 'blur')
  fireEvent(field(), 'focus')
  expect(field()).toHaveProp('value', 'nihao')
})
