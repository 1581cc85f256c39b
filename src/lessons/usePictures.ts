import { useState } from 'react'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { useStore } from '#/core/useStore'
import { addressOf } from '#/platform/files'
import { useOnce } from '#/ui/useOnce'

/** How long a lesson waits for its pictures, in ms. */
const LONGEST_WAIT = 3000

/** Downloads pictures and returns their addresses; undefined at first. Those that take long appear when they come. */
export function usePictures(images: readonly string[], warningId: string) {
  const { downloader, logger } = useStore()
  const [pictures, setPictures] = useState<Record<string, string>>({})
  const [isReady, setIsReady] = useState(images.length === 0)
  useOnce(() => {
    let isShown = true
    const fetchOne = async (image: string) => {
      try {
        await downloader.downloadFileIfAvailable(image)
        if (isShown) setPictures((others) => ({ ...others, [image]: addressOf(`/targetLanguagesNew/${image}`) }))
      } catch (error) {
        logger.logWarning(error, warningId)
      }
    }
    void Promise.race([Promise.all(images.map(fetchOne)), TimeoutHelper.timeout(LONGEST_WAIT)]).then(
      () => isShown && setIsReady(true),
    )
    return () => {
      isShown = false
    }
  })
  return isReady ? pictures : undefined
}
