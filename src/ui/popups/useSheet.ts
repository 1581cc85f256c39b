import { useRef, useState } from 'react'
import { Animated } from 'react-native'
import { NATIVE_DRIVER } from '../nativeDriver'
import { useOnce } from '../useOnce'
import { useDialog } from './useDialog'

/** A list that rises over the page and leaves it again. `shown` goes from 0 to 1 and back, then `onClosed` is called. */
export function useSheet(onClosed: () => void) {
  const [shown] = useState(() => new Animated.Value(0))
  const isLeaving = useRef(false)
  const move = (toValue: number) => Animated.timing(shown, { toValue, duration: 400, useNativeDriver: NATIVE_DRIVER })
  useOnce(() => move(1).start())

  /** Does `last` before it goes. Presses while it goes are ignored. */
  function close(last?: () => void) {
    if (isLeaving.current) return
    isLeaving.current = true
    last?.()
    move(0).start(onClosed)
  }
  const cancel = () => close()
  return { shown, close, cancel, dialog: useDialog(cancel) }
}
