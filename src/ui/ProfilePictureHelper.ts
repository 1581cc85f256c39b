import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { addressOf, exists } from '#/platform/files'
import { AvatarHelper, type Character, readJerseyLists } from './AvatarHelper'

export const TRIKOT_FOLDER = 'SponsorTrikots'

export const ProfilePictureHelper = {
  /** The address of a user's large jersey, which is fetched when it isn't on the device. */
  async getAvatarPath(character: Character, { sponsor, downloader }: ApplicationStore): Promise<string> {
    const file = await AvatarHelper.getTrikotFile(character, sponsor.getSponsorID())
    const path = `${TRIKOT_FOLDER}Large/${file}`
    if (!(await exists(path))) await downloader.downloadTrikot(TRIKOT_FOLDER, file, 'Large')
    return addressOf(path)
  },

  /** Drawn anew on every call: for other users, where the own sponsor hides theirs. */
  async getRandomAvatarFromOwnSponsor(sponsorId: number): Promise<string> {
    const files = await readJerseyLists().then(
      (lists) => lists?.[sponsorId]?.w,
      () => undefined,
    )
    return files?.[Math.floor(Math.random() * files.length)] ?? AppConfig.DEFAULT_AVATAR
  },
}
