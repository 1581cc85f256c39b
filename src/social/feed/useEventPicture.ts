import type { EventModel } from '#/core/records/EventModel'
import { useStore } from '#/core/useStore'
import { addressOf, exists } from '#/platform/files'
import { useLoaded } from '#/ui/useLoaded'

/** The address of the large picture that an event names: '' when there is none, undefined while it is fetched. */
export function useEventPicture(event: EventModel): string | undefined {
  const { downloader } = useStore()
  const named = event.getEventOptions()[0]?.DataImage
  const storagePath = typeof named === 'string' ? named.replace(/^\//, '') : ''
  const { value, failure } = useLoaded(async () => {
    if (!storagePath) return ''
    const file = `TickerImages/${storagePath.split('/').pop()}`
    if (!(await exists(file))) await downloader.downloadFile(storagePath, file)
    return addressOf(file)
  }, [storagePath])
  return !storagePath || failure ? '' : value
}
