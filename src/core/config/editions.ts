import type { ImageSourcePropType } from 'react-native'
import brand from '#/basics/brand.json'
import { FORKS } from './constants'
import { legalLinks } from './legalLinks'
import { MASCOT_MAP } from './mascot'

const picture = (source: ImageSourcePropType) => source

const branded = ({ id, color }: { id: string; color: string }) => ({
  ANDROID_PACKAGE_NAME: id,
  APP_GROUP: `group.${id}`,
  APP_INDICES_GROUP: `group.${id}.indices`,
  PRIMARY_COLOR: color,
})

/**
 * What differs between the editions. Sites, addresses and the imprint are the publisher's: replace the example domains
 * before a release.
 */
const quorvo = {
  ...branded(brand.quorvo),
  APP_LOGO: picture(require('../../../assets/img/logo-quorvo.png')),
  LOGIN_LOGO: picture(require('../../../assets/img/onboarding/login.png')),
  DEFAULT_AVATAR: '114-w-3',
  SOCIAL_SIGN_IN: true as boolean,
  ENABLE_SENDINBLUE: true as boolean,
  SHOW_EXT_APP_AS_LANG: true as boolean,
  PRODUCT_SITE: 'https://www.quorvo.example',
  OTHER_EDITION_LINK: 'https://business.quorvo.example/app',
}

const feldor: typeof quorvo = {
  ...quorvo,
  ...branded(brand.t8feldor),
  APP_LOGO: picture(require('../../../assets/img/logo-feldor.png')),
  LOGIN_LOGO: picture(require('../../../assets/img/logo-feldor.png')),
  /** Its login has only fields for an address and a password. */
  SOCIAL_SIGN_IN: false,
  ENABLE_SENDINBLUE: false,
  SHOW_EXT_APP_AS_LANG: false,
  PRODUCT_SITE: 'https://business.quorvo.example',
  OTHER_EDITION_LINK: 'https://www.quorvo.example/app',
}

/** The same in both editions, and set by the app's publisher. */
const publisher = {
  ...legalLinks,
  PUBLISHER_MAIL_INFO: brand.mail,
  PUBLISHER_MAIL_SUPPORT: 'support@quorvo.example',
  /** Accounts without an own mail address depend on it: it must not change once there are any. */
  GENERATED_MAIL_DOMAIN: 'accounts.quorvo.example',
  QUENZO_URL: 'https://www.quenzo.example/?partner=quorvo',
  /** Live matches in a browser, for people without the app. */
  WEB_MATCH_SITE: 'https://match.quorvo.example',
  /** The folder of the cloud's files that has the pictures of match invitations. */
  INVITATION_PICTURES: 'Images/Invitations/',
  DEFAULT_CHALLENGE_KEY: process.env.EXPO_PUBLIC_DEFAULT_CHALLENGE_KEY || '-QvMonthlyChallenge0',

  IMPRINT_LOGO: picture(require('../../../assets/img/logo-publisher.png')),
  IMPRINT_LINE_1: brand.quorvo.name,
  IMPRINT_LINE_2_CARE_OF: '',
  IMPRINT_LINE_3: 'Example Street 1',
  IMPRINT_LINE_4: '12345 Exampletown',
  IMPRINT_LINE_5: 'Example Register 12345',
  IMRPINT_LINE_6_RIGHTS: '',
  IMPRINT_LINE_6_CEO: '',
  IMPRINT_LINE_7_MAIL: brand.mail,
}

const switches = {
  ENABLE_AMPLITUDE_LOGGING: true as boolean,
  SHOW_CONFIG_AB: false as boolean,
  OPEN_DRAWER_AFTER_LOGIN: false as boolean,
  HIDE_WIKIPEDIA_LINK: false as boolean,
  WITH_TAP_THE_WORD: true as boolean,
  PRIVACY_POLICY_SYNC_VERSION_NAME: 'PrivacyPolicy',
  TERMS_CONDITIONS_SYNC_VERSION_NAME: 'TermsAndConditions',
}

export type Fork = (typeof FORKS)[keyof typeof FORKS]

export const buildConfiguration = (fork: Fork) => ({
  FORK: fork,
  MASCOT_MAP,
  ...switches,
  ...publisher,
  ...(fork === FORKS.FELDOR ? feldor : quorvo),
})
