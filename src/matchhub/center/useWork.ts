import { useState } from 'react'
import { useStore } from '#/core/useStore'
import { tellFailure } from '#/ui/popups/tellFailure'

export type Work = <Result>(step: () => Promise<Result>) => Promise<Result | undefined>

/** For steps during which the page waits. It stays when one fails, and the user hears why. */
export function useWork() {
  const { logger } = useStore()
  const [isWorking, setIsWorking] = useState(false)
  const work: Work = async (step) => {
    setIsWorking(true)
    try {
      return await step()
    } catch (error) {
      logger.logWarning(error)
      tellFailure(undefined, error)
    } finally {
      setIsWorking(false)
    }
  }
  return { isWorking, work }
}
