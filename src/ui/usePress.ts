import { useRef, useState } from 'react'
import { useStore } from '#/core/useStore'

/** Runs one tap after the other, and tells whether one takes longer. What it throws is logged. */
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
