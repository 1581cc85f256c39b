import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { ScrollView, StyleSheet } from 'react-native'
import { WordPage } from './WordPage'

test('scrolling hides the details line by its height, as Android can’t draw letters of size 0', () => {
  const nothing = () => {}
  render(
    <WordPage word="Haus" flag="" details="noun" colorPrimary="#000" back={nothing} close={nothing}>
      {(onScroll) => <ScrollView testID="page" onScroll={onScroll} />}
    </WordPage>,
  )
  act(() => fireEvent.scroll(screen.getByTestId('page'), { nativeEvent: { contentOffset: { y: 500 } } }))
  const { fontSize, height } = StyleSheet.flatten(screen.getByText('noun').props.style)
  expect(height).toBe(0)
  expect(fontSize).toBeGreaterThan(0)
})
