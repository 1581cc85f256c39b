import type { Logger } from '#/core/Logger'
import type { TrikotFiles } from '#/core/records/SponsorModel'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { DefaultAvatarFiles } from './DefaultAvatarFiles'

/**
 * How a user looks: "12-w-3" is the fourth jersey for women of sponsor 12, a text with ".png" the file of a jersey,
 * and a number a position in the default jerseys.
 */
export type Character = string | number | null | undefined

/** File names of jerseys by sponsor. */
type JerseyLists = Record<string, TrikotFiles | undefined>

const FALLBACK = DefaultAvatarFiles[0]

export const readJerseyLists = (): Promise<JerseyLists | null> => new AsyncStorageService().getSponsorTrikots()

const fileAt = (files: string[] | undefined, position: string) =>
  /^(0|[1-9]\d*)$/.test(position) ? files?.[Number(position)] : undefined

function jersey(lists: JerseyLists, sponsorId: string, gender: string, position: string) {
  return gender === 'm' || gender === 'w' ? fileAt(lists[sponsorId]?.[gender], position) : undefined
}

async function resolve(character: Character, viewerSponsorId: number) {
  const [sponsorId, gender, position] = `${character ?? 0}`.split('-')
  if (gender === undefined) return fileAt(DefaultAvatarFiles, sponsorId)

  const storage = new AsyncStorageService()
  const [lists, sponsors] = await Promise.all([readJerseyLists(), storage.getSponsors()])
  const viewer = sponsors?.[viewerSponsorId]
  if (!lists || !viewer) return undefined
  const own = jersey(lists, sponsorId, gender, position)
  const isHidden = viewer.BlockingSponsors && Number(sponsorId) !== viewerSponsorId
  return own && isHidden ? jersey(lists, '0', gender, position) : own
}

export const AvatarHelper = {
  /**
   * The jersey file of an avatar code, as users of the viewer's sponsor see it: some sponsors show neutral jerseys in
   * place of other sponsors'. A code without a jersey gets the first default one.
   */
  async getAvatarSource(character: Character, viewerSponsorId: number): Promise<string> {
    try {
      return (await resolve(character, viewerSponsorId)) ?? FALLBACK
    } catch {
      return FALLBACK
    }
  },

  /** Like `getAvatarSource`, but also takes file names. Some come from other users, so a path is refused. */
  async getTrikotFile(character: Character, viewerSponsorId: number): Promise<string> {
    if (typeof character !== 'string' || !character.includes('.png'))
      return AvatarHelper.getAvatarSource(character, viewerSponsorId)
    return /[/\\]|\.\./.test(character) ? FALLBACK : character
  },

  /** The code of a sponsor's jersey; nothing when the file isn't in that list. */
  async getSponsorCharacterFromSource(
    sponsorId: number,
    gender: 'm' | 'w',
    file: string,
    logger: Logger,
  ): Promise<string | undefined> {
    try {
      const position = (await readJerseyLists())?.[sponsorId]?.[gender].indexOf(file) ?? -1
      return position < 0 ? undefined : `${sponsorId}-${gender}-${position}`
    } catch (error) {
      logger.logWarning(error, 'error_retrieving_character_from_sponsors')
      return undefined
    }
  },
}
