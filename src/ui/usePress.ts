import { useRef, useState } from 'react'
import { useStore } from '#/core/useStore'

/** Runs one tap at a time, ignores others meanwhile, and tells whether it takes longer. Errors are logged. */
export function usePress(onPress: (() => unknown) | undefined) {
  const { logger } = useStore()
  const [isBusy, setIsBusy] = useState(false)
  const isUnderWay = useRef(false)
  async function press() {
    if (isUnderWay.current) return
    isUnderWay.current = true
    const busy = setTimeout(() => setIsBusy(true), 200)
    try {
      await onPress?.()
    } catch (error) {
      logger.logWarning(error)
    } finally {
      clearTimeout(busy)
      isUnderWay.current = false
      setIsBusy(false)
    }
  }
  return [press, isBusy] as const
}
