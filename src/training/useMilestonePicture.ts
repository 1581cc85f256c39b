import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { bestEffort } from '#/core/bestEffort'
import type { MilestoneModel } from '#/core/records/MilestoneModel'
import { useStore } from '#/core/useStore'
import { addressOf, exists } from '#/platform/files'
import { useLoaded } from '#/ui/useLoaded'

/** A milestone's picture: without an address while it loads, and undefined if there is none or it can't be loaded. */
export function useMilestonePicture(milestone: MilestoneModel): { uri?: string } | undefined {
  const { logger } = useStore()
  const path = milestone.getDataImage()
  const { value, failure } = useLoaded(async () => {
    if (!path) return undefined
    const fetch = () => new FirebaseStorageService().downloadFile(path, path)
    // Many milestones share one. What is there shows at once, and is renewed for the next.
    if (await exists(path)) void bestEffort(logger, fetch)
    else await fetch()
    return { uri: addressOf(path) }
  }, [path])
  return !path || failure ? undefined : (value ?? {})
}
