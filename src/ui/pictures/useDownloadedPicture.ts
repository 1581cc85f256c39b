import { useEffect, useState } from 'react'
import { useStore } from '#/core/useStore'
import { addressOf, exists } from '#/platform/files'

/** The address of a course's picture, by its storage path; '' when there is none, undefined while it is fetched. */
export function useDownloadedPicture(path: string | null | undefined, warningId: string): string | undefined {
  const { downloader, logger } = useStore()
  const [picture, setPicture] = useState(path ? undefined : '')
  useEffect(() => {
    if (!path) return setPicture('')
    let isShown = true
    const file = `/targetLanguagesNew/${path}`
    async function fetchPicture() {
      // What is there shows at once, with or without a connection.
      if (!(await exists(file))) await downloader.downloadFileIfAvailable(path as string)
      return (await exists(file)) ? addressOf(file) : ''
    }
    fetchPicture()
      .catch((error) => {
        logger.logWarning(error, warningId)
        return ''
      })
      .then((address) => isShown && setPicture(address))
    return () => {
      isShown = false
    }
  }, [path, downloader, logger, warningId])
  return picture
}
