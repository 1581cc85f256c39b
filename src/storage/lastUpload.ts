import { getItem, setItem } from '#/platform/keyValueStore'

/**
 * Every upload of a user's totals leaves a mark in the cloud. A device that knows the latest one has all that other
 * devices have sent; their totals alone don't tell it, since two devices may earn the same points with other words.
 */
export const LAST_UPLOAD = 'lastUpload'

export type UploadMark = number | null

export const getLastUpload = async (userId: number): Promise<UploadMark> =>
  Number(await getItem(`${LAST_UPLOAD}${userId}`)) || null

export const setLastUpload = (userId: number, mark: UploadMark): Promise<void> =>
  setItem(`${LAST_UPLOAD}${userId}`, `${mark ?? ''}`)
