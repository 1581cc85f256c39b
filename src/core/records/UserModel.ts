import { getLocaleTag } from '#/platform/device'
import { defineRecord, field, filled, optional } from '../record'

/** What a provider like Google gave for signing in. It is stored in place of a password. */
export interface ProviderCredential {
  providerId: string
  /** The provider's identity token. */
  token: string
  /** The provider's access token. */
  secret?: string
  /** The address by which the provider knows its user. */
  mail?: string
}

export type Password = string | ProviderCredential

export interface ReachedMilestone {
  id: number | string
  executed: boolean
}

const absent = () => undefined as never

/** One person who learns on this device. Mail and password are held in memory only, never in a stored copy. */
export class UserModel extends defineRecord(
  field('id', 'ID', 1),
  filled('firebaseId', 'FirebaseId', ''),
  field('active', 'Active', false),
  field('character', 'Character', '0-w-1'),
  field('gender', 'Gender', 'w'),
  field('locale', 'Locale', 'de'),
  field('deviceCountry', 'DeviceCountry', 'DE'),
  field('mail', 'Mail', ''),
  field('password', 'Password', '' as Password),
  field('name', 'Name', ''),
  field('onboardingCompleted', 'OnboardingCompleted', false),
  filled('online', 'Online', 0),
  field('provider', 'Provider', 'Mail'),
  filled('stickers', 'Stickers', 3),
  filled('emojiName', 'EmojiName', 'smiley'),
  filled('quorvoLeague', 'QuorvoLeague', ''),
  optional('quorvoLeaguePoints', 'QuorvoLeaguePoints', -1, 0),
  filled('appReviewGiven', 'AppReviewGiven', false),
  filled('nextAppReviewRequestStage', 'NextAppReviewRequestStage', 0),
  filled('introductions', 'Introductions', () => ({}) as Record<string, boolean>),
  filled('milestonesReached', 'MilestonesReached', () => [] as ReachedMilestone[], absent),
  optional('isDeepLinkSponsor', 'IsDeepLinkSponsor', false, absent),
  filled('acceptedOptInInfo', 'AcceptedOptInInfo', false),
  optional('onboardingTimestamp', 'OnboardingTimestamp', undefined as number | undefined),
) {
  getIntroduction(name: string) {
    const introductions = this.getIntroductions()
    return Object.hasOwn(introductions, name) && introductions[name]
  }

  setIntroduction(name: string, value: boolean) {
    this.getIntroductions()[name] = value
  }

  static getByValue(user: UserModel) {
    return UserModel.createFromObject(JSON.parse(JSON.stringify(UserModel.serialize(user))))
  }

  /** Stands for the user until a real one is known. */
  static createDummyUser() {
    return UserModel.createFromObject({
      ID: 0,
      Active: false,
      Character: '0-m-1',
      Gender: 'm',
      Locale: getLocaleTag().slice(0, 2),
      DeviceCountry: '',
      Mail: '',
      Password: '',
      Name: '',
      OnboardingCompleted: false,
      Provider: 'Anonymous',
      QuorvoLeaguePoints: 0,
      OnboardingTimestamp: 0,
    })
  }
}
