import { useState } from 'react'
import { useStore } from '#/core/useStore'
import { showFailure } from '#/ui/popups/showFailure'

export type Work = <Result>(step: () => Promise<Result>) => Promise<Result | undefined>

/** Runs steps during which the page shows that it is loading. When one fails, tells the user why, and the page stays. */
export function useWork() {
  const { logger } = useStore()
  const [isWorking, setIsWorking] = useState(false)
  const work: Work = async (step) => {
    setIsWorking(true)
    try {
      return await step()
    } catch (error) {
      logger.logWarning(error)
      showFailure(undefined, error)
    } finally {
      setIsWorking(false)
    }
  }
  return { isWorking, work }
}
