import { act, render } from '@testing-library/react-native'
import { createRef } from 'react'
import { AnimatableCard } from './AnimatableCard'

jest.mock('#/ui/nativeDriver', () => ({ NATIVE_DRIVER: false }))
jest.useFakeTimers()

test('a card that is swiped out while it still arrives never calls `cardSwipedIn`', async () => {
  const card = createRef<AnimatableCard>()
  const reports: string[] = []
  const report = (text: string) => () => void reports.push(text)
  render(<AnimatableCard ref={card} cardSwipedIn={report('in')} cardSwipedOut={report('out')} />)
  // Nothing is drawn until the end of a step.
  await act(async () => {
    card.current?.swipeCardIn()
    jest.advanceTimersByTime(400)
    card.current?.swipeCardOut()
  })
  await act(async () => void jest.advanceTimersByTime(400))
  expect(reports).toEqual(['out'])
})
