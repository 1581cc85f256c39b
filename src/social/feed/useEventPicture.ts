import { useEffect, useState } from 'react'
import type { EventModel } from '#/core/records/EventModel'
import { useStore } from '#/core/useStore'
import { addressOf, exists } from '#/platform/files'

/** The address of the large picture that an event names: '' when there is none, undefined while it is fetched. */
export function useEventPicture(event: EventModel): string | undefined {
  const { downloader, logger } = useStore()
  const named = event.getEventOptions()[0]?.DataImage
  const storagePath = typeof named === 'string' ? named.replace(/^\//, '') : ''
  const [picture, setPicture] = useState(storagePath ? undefined : '')
  useEffect(() => {
    if (!storagePath) return setPicture('')
    let isShown = true
    async function fetchPicture() {
      const file = `TickerImages/${storagePath.split('/').pop()}`
      if (!(await exists(file))) await downloader.downloadFile(storagePath, file)
      return addressOf(file)
    }
    fetchPicture()
      .catch((error) => {
        logger.logWarning(error)
        return ''
      })
      .then((address) => isShown && setPicture(address))
    return () => {
      isShown = false
    }
  }, [storagePath, downloader, logger])
  return picture
}
