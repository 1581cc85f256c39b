import { NavigationContext } from '@react-navigation/native'
import { act, renderHook } from '@testing-library/react-native'
import type { ReactNode } from 'react'
import { useFullscreen } from './useFullscreen'

const mockLock = jest.fn(async (_orientation: string) => {})
jest.mock('#/platform/device', () => ({
  lockOrientation: (orientation: string) => mockLock(orientation),
  onEscape: () => () => {},
  onHardwareBack: () => () => {},
}))

test('a fullscreen film returns to portrait when another screen covers it', async () => {
  const listeners: Record<string, () => void> = {}
  const navigation = {
    isFocused: () => true,
    addListener(event: string, listener: () => void) {
      listeners[event] = listener
      return () => {}
    },
  } as never
  const wrapper = ({ children }: { children: ReactNode }) => (
    <NavigationContext value={navigation}>{children}</NavigationContext>
  )
  const { result } = await renderHook(() => useFullscreen(true, { state: 'playing', position: 3 } as never), {
    wrapper,
  })
  expect(mockLock).toHaveBeenLastCalledWith('landscape')
  await act(async () => listeners.blur?.())
  expect(result.current.isFullscreen).toBe(false)
  expect(mockLock).toHaveBeenLastCalledWith('portrait')
})
