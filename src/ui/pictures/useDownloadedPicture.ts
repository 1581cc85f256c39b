import { useStore } from '#/core/useStore'
import { addressOf, exists } from '#/platform/files'
import { useLoaded } from '../useLoaded'
import { useReconnection } from '../useReconnection'

/** The address of a course's picture, by its storage path; '' when there is none, undefined while it is fetched. */
export function useDownloadedPicture(path: string | null | undefined, warningId: string): string | undefined {
  const { downloader } = useStore()
  const { value, failure, retry } = useLoaded(
    async () => {
      if (!path) return ''
      const file = `/targetLanguagesNew/${path}`
      // A stored picture shows at once, even offline.
      if (!(await exists(file))) await downloader.downloadFileIfAvailable(path)
      return (await exists(file)) ? addressOf(file) : ''
    },
    [path],
    warningId,
  )
  useReconnection(!!path && value === '', retry)
  return !path || failure ? '' : value
}
