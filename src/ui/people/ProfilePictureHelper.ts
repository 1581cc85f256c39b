import { photoPath } from '#/backend/photoPath'
import { type IsWanted, waitForDownloadSlot } from '#/backend/waitForDownloadSlot'
import { codeOf } from '#/basics/codeOf'
import { pixelsOf } from '#/basics/pixelsOf'
import { randomOf } from '#/basics/random'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { addressOf, exists, readBytes, remove } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { AvatarHelper, type Character, readJerseyLists } from './AvatarHelper'

export const TRIKOT_FOLDER = 'SponsorTrikots'
const pathOf = (firebaseId: string, stamp: string) => `Users/${firebaseId}${stamp}.jpg`
/** In bytes. The app uploads photos of a tenth of it. */
const LARGEST_PHOTO = 1_000_000
/** The app uploads JPEGs that are 400 pixels high. */
const MOST_PIXELS = 2_000_000

/** Returns '' for a photo that could take all memory when it is drawn: a small file can have any number of pixels. */
const addressOfPhoto = async (path: string) => (pixelsOf(await readBytes(path)) <= MOST_PIXELS ? addressOf(path) : '')

export const ProfilePictureHelper = {
  /** The address of a user's large jersey, which is fetched when it isn't on the device. */
  async getAvatarPath(
    character: Character,
    { sponsor, downloader }: ApplicationStore,
    isWanted: IsWanted = () => false,
  ): Promise<string> {
    const file = await AvatarHelper.getTrikotFile(character, sponsor.getSponsorID())
    const path = `${TRIKOT_FOLDER}Large/${file}`
    if (!(await exists(path)))
      await waitForDownloadSlot(() => downloader.downloadTrikot(TRIKOT_FOLDER, file, 'Large'), isWanted)
    return addressOf(path)
  },

  /** Like `getAvatarPath`, for another user: a random jersey if the own sponsor hides those of others. */
  async getFriendAvatarPath(character: Character, store: ApplicationStore, isWanted?: IsWanted): Promise<string> {
    const { getAvatarPath, getRandomAvatarFromOwnSponsor } = ProfilePictureHelper
    const { sponsor } = store
    const isHidden = sponsor.isBlockingSponsors()
    return getAvatarPath(
      isHidden ? await getRandomAvatarFromOwnSponsor(sponsor.getSponsorID()) : character,
      store,
      isWanted,
    )
  },

  /** The address of the photo that the device has of a user; '' without one. */
  async getStoredPhoto(firebaseId: string): Promise<string> {
    const stamp = await new AsyncStorageService().getItem<string>(firebaseId)
    return stamp && (await exists(pathOf(firebaseId, stamp))) ? addressOfPhoto(pathOf(firebaseId, stamp)) : ''
  },

  /**
   * The address of the photo that a user has uploaded; '' without one. Offline, or when the cloud doesn't answer, it is the
   * stored copy. The device keeps one photo of each user, and under the user's id the stamp by which it knows a newer one.
   */
  async getFriendProfilePicture(
    firebaseId: string,
    { downloader, logger, isConnected }: ApplicationStore,
    isWanted: IsWanted = () => false,
  ): Promise<string> {
    // The cloud's library would try for a while.
    if (!isConnected) return ProfilePictureHelper.getStoredPhoto(firebaseId)
    const photo = photoPath(firebaseId)
    const storage = new AsyncStorageService()
    const stored = await storage.getItem<string>(firebaseId)

    const { FirebaseStorageService } = await import('#/backend/FirebaseStorageService')
    const cloud = new FirebaseStorageService()
    const metadata = await cloud.getMetadata(photo)
    // Either the user has removed the photo, or the cloud can't be asked.
    if (!metadata)
      return stored && (await cloud.fileExists(photo)) ? ProfilePictureHelper.getStoredPhoto(firebaseId) : ''
    if (metadata.size > LARGEST_PHOTO) return ''

    const stamp = metadata.timeCreated.replace(/\W/g, '')
    if (stored !== stamp || !(await exists(pathOf(firebaseId, stamp)))) {
      try {
        await waitForDownloadSlot(() => downloader.downloadFile(photo, pathOf(firebaseId, stamp)), isWanted)
      } catch (error) {
        if (codeOf(error) === 'storage/object-not-found') return ''
        throw error
      }
      await storage.setItem(firebaseId, stamp)
      if (stored && stored !== stamp)
        await remove(pathOf(firebaseId, stored)).catch((error) => logger.logWarning(error))
    }
    return addressOfPhoto(pathOf(firebaseId, stamp))
  },

  /** Removes only the device's copy. */
  async removePhoto(firebaseId: string): Promise<void> {
    const stamp = await new AsyncStorageService().getItem<string>(firebaseId)
    if (stamp) await remove(pathOf(firebaseId, stamp))
  },

  /** Random on each call. For other users, where the own sponsor hides theirs. */
  async getRandomAvatarFromOwnSponsor(sponsorId: number): Promise<string> {
    const files = await readJerseyLists().then(
      (lists) => lists?.[sponsorId]?.w,
      () => undefined,
    )
    return (files && randomOf(files)) ?? AppConfig.DEFAULT_AVATAR
  },
}
