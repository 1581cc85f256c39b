import { base64Decode, decryptAes } from '#/platform/crypto'
import { forgetLink, keepLink, subscribeToLinks } from '#/platform/links'
import { setCurrentLocale } from '#/texts/texts'
import { AppConfig } from '../AppConfig'
import type { ApplicationStore } from '../ApplicationStore'
import { isBusy, whenIdle } from '../busy'
import { type BranchInput, DefaultBranchInput } from '../DefaultBranchInput'
import { EVENT_NAMES } from '../eventNames'
import type { Logger } from '../Logger'
import { isAtStart } from '../navigationRef'
import { startAgain } from '../startAgain'
import { type Friend, readFriend } from '../untrusted'

type LinkParameters = Readonly<Record<string, string>>

function readSender(text: string): Friend {
  // In an address, a "+" stands for a blank.
  const friend = JSON.parse(base64Decode(text.replaceAll(' ', '+')))
  if (typeof friend !== 'object' || friend === null) throw new Error('The link holds no friend')
  return readFriend(friend)
}

/** Each entry takes its parameter into the record. The later ones win. */
const readers: Record<string, (value: string, record: BranchInput, logger: Logger) => void> = {
  mailInfo: (mailInfo, _, logger) =>
    logger.logEvent(EVENT_NAMES.ONBOARDING_V4_APP_OPENED_AFTER_MAIL_INFO, { mailInfo }),
  matchID(value, record) {
    record.matchId = value
  },
  invitorMatchID(value, record) {
    record.matchId = value
  },
  friendData(value, record) {
    record.friendData = readSender(value)
  },
  invitorData(value, record, logger) {
    record.friendData = readSender(value)
    logger.logEvent(EVENT_NAMES.ONBOARDING_V4_APP_OPENED_FRIEND_REQUEST_WEB_MATCH)
  },
  matchInvite(value, record) {
    record.matchInvite = value === 'true'
  },
  displayLanguage: (value) => void setCurrentLocale(value),
  clubShortIdentifier(value, record) {
    record.clubShortId = value
  },
  userId(value, record) {
    record.userId = value
  },
  eventPairKey(value, record) {
    record.eventPairKey = value
  },
  sponsorID(value, record) {
    record.sponsorId = value
  },
}

const has = (parameters: LinkParameters, ...names: string[]) =>
  names.every((name) => Object.hasOwn(parameters, name) && parameters[name] !== '')

/** Reads a link's parameters into the record. Returns whether the app knows any of them. */
function readLink(parameters: LinkParameters, record: BranchInput, logger: Logger): boolean {
  let isKnown = false
  for (const [name, read] of Object.entries(readers)) {
    if (!has(parameters, name)) continue
    isKnown = true
    read(parameters[name], record, logger)
  }
  if (has(parameters, 'courseLanguage', 'courseLevel')) {
    isKnown = true
    record.course = { language: parameters.courseLanguage, title: parameters.courseLevel }
  }

  // The link of an unfinished challenge says "undefined" where its course should stand.
  const { challengeCourseLanguage: language, challengeCourseTitle: title } = parameters
  const isFinished = language !== 'undefined' && title !== 'undefined'
  if (has(parameters, 'challengeSponsor', 'challengeWelcomeText') && isFinished) {
    isKnown = true
    record.sponsorId = parameters.challengeSponsor
    record.challengeWelcomeText = parameters.challengeWelcomeText
    if (language && title) record.course = { language, title }
  }

  if (isOfPreparedAccount(parameters)) {
    isKnown = true
    readRegistration(parameters, record)
  }
  return isKnown
}

/** What a company sends to its people. */
const isOfPreparedAccount = (parameters: LinkParameters) => has(parameters, 'mail', 'p', 'language', 'uid')

/** Nothing of it may be logged. */
function readRegistration(parameters: LinkParameters, record: BranchInput) {
  const { mail, p, language, uid, directLogin, companyId, validated } = parameters
  // In an address, a "+" stands for a blank.
  record.password = decryptAes(p.replaceAll(' ', '+'), AppConfig.REGISTRATION_LINK_PASS_PHRASE)
  record.locale = language
  record.mail = mail.replaceAll(' ', '+')
  record.userId = uid
  record.directLogin = directLogin || record.directLogin
  record.sponsorId = companyId || record.sponsorId
  record.validated = validated || record.validated
}

/** Links that open the app. */
export const linkOperations = {
  /** Resolves once the parameters of the first link, if there is one, are in `branchParameters`. */
  activateBranchLinkHandling(this: ApplicationStore): Promise<void> {
    if (this.branchHandlerActive) return Promise.resolve()
    this.branchHandlerActive = true
    this.doRestartAfterBranchLink = false
    this.setBranchHandler()
    let isStarting = true
    return new Promise((resolve) => {
      subscribeToLinks(({ displayLanguage, ...others }) => {
        // In a running app, the user keeps their language.
        this.branchHandler?.(isStarting && displayLanguage ? { displayLanguage, ...others } : others)
        isStarting = false
        resolve()
      })
    })
  },

  setBranchHandler(this: ApplicationStore): void {
    this.branchHandler = (parameters) => {
      if (parameters['~campaign']) this.logger.setUserProperties({ BRANCH_CAMPAIGN: parameters['~campaign'] })
      if (isOfPreparedAccount(parameters) && AppConfig.FORK === AppConfig.FORKS.QUORVO) {
        // Following it would make a user whom neither edition accepts.
        this.hasOtherEditionsLink = true
        return forgetLink()
      }
      // A new one, since a screen may wait for it.
      const record = { ...this.branchParameters }
      let isKnown = false
      try {
        isKnown = readLink(parameters, record, this.logger)
      } catch {
        // Not even the error is passed on: it may quote the link.
        this.logger.logWarning('A link could not be read')
      }
      this.branchParameters = record
      if (isKnown) this.restartAfterLink()
    }
  },

  /** The start sequence decides again who learns, and the home screen then acts on the link. */
  restartAfterLink(this: ApplicationStore): void {
    if (!this.doRestartAfterBranchLink || !this.navigation) return
    // Onboarding and sign-ins go on: they, or the home screen after them, act on the link. Only the link of a prepared
    // account interrupts them, as it signs in to another one.
    if (isAtStart() && !this.branchParameters.mail) return
    if (isBusy()) {
      // The system may end the app before.
      this.keepUnfollowedLink()
      return void whenIdle().then(() => this.restartAfterLink())
    }
    if (this.user.getFirebaseId()) {
      this.removeStreaksHandler()
      this.removeMatchInviteHandler()
    }
    startAgain(this, this.navigation)
  },

  /** Keeps an unfollowed link for the next start, in case the app is closed before the home screen opens. */
  keepUnfollowedLink(this: ApplicationStore): void {
    if (Object.values(this.branchParameters).some((value) => value !== null))
      keepLink().catch((error) => this.logger.logWarning(error))
  },

  resetBranchParameters(this: ApplicationStore): void {
    this.branchParameters = { ...DefaultBranchInput }
    forgetLink()
  },
}
