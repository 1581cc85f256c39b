import { midnight } from '#/basics/midnight'
import { AppConfig } from '#/core/AppConfig'
import type { SponsorRecord, TrikotFiles } from '#/core/records/SponsorModel'
import { readWindowValue, storeWindowValue, type WindowValues } from '#/platform/ownWindow'
import type { NameTable } from '#/texts/localized'
import { changeText, listKeys, readText, removeEntries, writeText } from './entries'
import {
  defineEntries,
  entry,
  type Part,
  parseJson,
  readAndRemoveJson,
  readJson,
  toJson,
  unawaited,
  writeJson,
} from './keyValueEntries'

/** Of these courses, the device has all topics and subtopics that had been changed up to these times. */
interface TopicSync {
  courses: readonly string[]
  topics: number
  subtopics: number
}

type ById = [id: Part]
type Json = Record<string, unknown>

/** Some versions come from outside as texts. */
const version = (key: string) => entry(key, 0, { read: Number })
const names = (key: string) => entry<NameTable | null>(key, null, { isUnawaited: true })
const oneTimeFlag = (key: string) => entry<boolean>(key, false, { isConsumed: true })

const CommonEntries = defineEntries({
  CourseCatalogueVersion: version('courseCatalog.versionNumber'),
  SponsorsVersion: version('sponsors.versionNumber'),
  Locales: entry<Json | null>('locales', null),
  LocalesVersion: version('locales.versionNumber'),
  LocalesTranslations: names('translations.locales'),
  LocalesTranslationVersion: version('translations.locales.versionNumber'),
  CoursesDisplayNamesTranslations: names('translations.courses.displayNames'),
  CoursesDisplayNamesTranslationsVersion: version('translations.courses.displayNames.version'),
  CoursesLanguagesTranslations: names('translations.courses.languages'),
  CoursesLanguagesTranslationsVersion: version('translations.courses.languages.version'),
  CoursesTitlesTranslations: names('translations.courses.titles'),
  CoursesTitlesTranslationsVersion: version('translations.courses.titles.version'),
  TargetLanguagesTopics: entry<Json | null>('TargetLanguagesTopics', null),
  TargetLanguagesTopicsVersion: version('TargetLanguagesTopics.Version'),
  TranslationsVersion: entry<{ version: number; languages: string[] } | null>('translations.version', null),
  Notifications: entry<unknown>('notifications', null, { isUnawaited: true }),
  NotificationsVersion: entry<number | null>('notifications.version', null),
  ScheduledNotifications: entry<unknown>('scheduledNotifications', null, { isUnawaited: true }),
  NotificationStories: entry<Record<string, number> | null>('notificationStories', null, { isUnawaited: true }),
  MilestonesVersion: version('MilestonesVersion'),
  TermsAndConditionsVersion: version('TermsAndConditionsVersion'),
  PrivacyPolicyVersion: version('PrivacyPolicyVersion'),
  ShowTermsAndConditionsPopup: entry<boolean | null>('showTermsAndConditionsPopup', null),
  ShowPrivacyPolicyPopup: entry<boolean | null>('showPrivacyPolicyPopup', null),
  UrgentSyncVersion: version('UrgentSyncVersion'),
  LogLevel: entry<number | null>('debug.logLevel', null),
  VideoHintWasShown: entry<boolean>('videoHintWasShown', false),
  RerenderStart: oneTimeFlag('rerenderstart'),
  RerenderFriends: oneTimeFlag('rerenderfriends'),
  RerenderMore: oneTimeFlag('rerendermore'),
  ShowOptInPopup: oneTimeFlag('showOptInPopup'),
  TestValue: entry<unknown, [flag: string]>('TestValue', null),

  // By the user's id on the back end.
  TopicSync: entry<TopicSync, ById>('TopicSync', { courses: [], topics: 0, subtopics: 0 }),
  LastNotificationKey: entry<string, ById>('lastNotificationKey', ''),

  // By the user's id on this device.
  UserSetDefaultVideoResolution: entry<string, ById>('userSetDefaultVideoResolution', ''),
  HasOpenedDrawer: entry<boolean, ById>('hasOpenedDrawer', false),
  /** The company end that the user was told of before the logout: its date, or the id of a company that is gone. */
  ToldCommunityEnd: entry<number | null, ById>('toldCommunityEnd', null),
  MatchOnScreen: entry<string, ById>('matchOnScreen', ''),
  AwaitedTranslations: entry<string, ById>('awaitedTranslations', ''),
  ReminderOutroScreensShown: entry<number, ById>('reminderOutroScreensShown', 0),
  ReminderSuccessScreenPopupsShown: entry<number, ById>('reminderSuccessScreenPopupsShown', 0),
  RegistrationOffered: entry<boolean, ById>('registrationOffered', false),
  StartCourseAfterOnboarding: entry<boolean | null, ById>('startCourseAfterOnboarding', null),
  CurrentSubtopicForCourse: entry<string, [id: Part, language: string, cleanedTitle: string]>(
    'currentSubtopicForCourse',
    '',
  ),
  ChallengePointsForVideo: entry<number, [id: Part, challengeId: Part, videoId: Part]>('challengeVideoPoints', 0),
})

type Callback = () => void

/** Calls `ifSet` or `ifNotSet`, asynchronously. An entry counts as set even if it holds false. */
function checkFlag(key: string, ifSet: Callback, ifNotSet: Callback): void {
  readText(key)
    .catch(() => null)
    .then((text) => (text ? ifSet() : ifNotSet()))
}

const setFlag = (key: string, value: boolean): Promise<void> => unawaited(writeJson(key, value))

/** Replaces one member of the map under a key, or takes it out when the new value is undefined. */
function changeMember(key: string, member: Part, change: (stored?: unknown) => unknown): Promise<void> {
  return changeText(key, (text) => {
    const { [member]: stored, ...others } = parseJson<Json>(text, {})
    const value = change(stored)
    return toJson(value === undefined ? others : { ...others, [member]: value })
  })
}

/** Puts one member into the map under a key, or takes it out when the value is undefined. */
const setMember = (key: string, member: Part, value?: unknown) => changeMember(key, member, () => value)

const memberOf = <Value>(map: Record<string, Value>, member: Part): Value | undefined =>
  Object.hasOwn(map, member) ? map[member] : undefined

/** Whether a count is higher than the stored one, which it then replaces. */
async function isNewCount(key: string, count: number): Promise<boolean> {
  let isNew = false
  await changeText(key, (text) => {
    isNew = count > parseJson(text, 0)
    return isNew ? toJson(count) : null
  })
  return isNew
}

/** The small values that the device keeps, each under a name of its own. */
export class AsyncStorageService extends CommonEntries {
  getItem<Value = unknown>(key: string): Promise<Value | null> {
    return readJson<Value | null>(key, null)
  }

  setItem(key: string, value: unknown): Promise<void> {
    return writeJson(key, value)
  }

  async keyExists(key: string): Promise<boolean> {
    return (await readText(key)) !== null
  }

  getAllAsyncStorageKeys(): Promise<string[]> {
    return listKeys()
  }

  getMinVersion(): Promise<number | null> {
    return readJson<number | null>('debug.minVersionNumber', null)
  }

  setMinVersionNumber(minimum: number): Promise<void> {
    return writeJson('debug.minVersionNumber', minimum)
  }

  /** The sponsors of one version, or of the stored one. */
  async getSponsors(version: number | null = null): Promise<Record<string, SponsorRecord> | null> {
    return readJson<Record<string, SponsorRecord> | null>(
      `sponsors.sponsors.${version ?? (await this.getSponsorsVersion())}`,
      null,
    )
  }

  async setSponsors(sponsors: Readonly<Record<string, SponsorRecord>>, version = -1): Promise<void> {
    await writeJson(`sponsors.sponsors.${version === -1 ? await this.getSponsorsVersion() : version}`, sponsors)
  }

  async getSponsorTrikots(version: number | null = null): Promise<Record<string, TrikotFiles> | null> {
    return readJson<Record<string, TrikotFiles> | null>(
      `sponsors.trikots.${version ?? (await this.getSponsorsVersion())}`,
      null,
    )
  }

  async setSponsorTrikots(trikots: Readonly<Record<string, TrikotFiles>>, version = -1): Promise<void> {
    await writeJson(`sponsors.trikots.${version === -1 ? await this.getSponsorsVersion() : version}`, trikots)
  }

  /** `title` is that of a personal course, with its owner. */
  getLastDictionaryUpdate(backEndId: string, language: string, title: string): Promise<number> {
    return readJson(`lastDictUpdate.${backEndId}${language}${title}`, 0)
  }

  setLastDictionaryUpdate(backEndId: string, language: string, title: string, time = Date.now()): Promise<void> {
    return writeJson(`lastDictUpdate.${backEndId}${language}${title}`, time)
  }

  /** Stores the time of an import that has read the list from `since` on, unless the whole list was requested meanwhile. */
  noteDictionaryUpdate(backEndId: string, language: string, title: string, since: number, time: number): Promise<void> {
    return changeText(`lastDictUpdate.${backEndId}${language}${title}`, (text) =>
      since > 0 && parseJson(text, 0) === 0 ? null : toJson(time),
    )
  }

  removeOldTargetLanguages(): Promise<void> {
    return removeEntries([AppConfig.DB_NAME_TARGET_LANGUAGES_OLD])
  }

  // Results of quizzes, and those of lessons that came from other devices; `lessonResults.ts` has the device's own

  getAllSubtopicProgress(id: Part): Promise<Record<string, number>> {
    return readJson<Record<string, number>>(`subtopicProgress${id}`, {})
  }

  async getUserSubtopicProgress(id: Part, subtopic: string): Promise<number> {
    return memberOf(await this.getAllSubtopicProgress(id), subtopic) ?? 0
  }

  setUserSubtopicProgress(id: Part, subtopic: string, progress: number): Promise<void> {
    return setMember(`subtopicProgress${id}`, subtopic, progress)
  }

  /** Takes the results that are better in the cloud. */
  mergeSubtopicProgress(id: Part, cloud: Readonly<Record<string, number | null>>): Promise<void> {
    return changeText(`subtopicProgress${id}`, (text) => {
      const own = parseJson<Record<string, number>>(text, {})
      const further = Object.entries(cloud).filter(
        ([subtopic, progress]) => (progress ?? 0) > (memberOf(own, subtopic) ?? 0),
      )
      return further.length === 0 ? null : toJson({ ...own, ...Object.fromEntries(further) })
    })
  }

  /** What earlier versions noted for the cloud. */
  getUserSubtopicProgressToSync(id: Part): Promise<Record<string, number>> {
    return readJson<Record<string, number>>(`subtopicProgressToSync${id}`, {})
  }

  // Where a user stands in a course

  /** The id of the word started last in a topic, or in the whole course when the topic is empty. */
  async getLastActivatedItemForTopic(id: Part, course: string, topic = ''): Promise<string> {
    return (await readText(`lastActivatedItemTopic${id}${course}${topic}`)) ?? '-1'
  }

  async setLastActivatedItemForTopic(id: Part, course: string, topic: string | undefined, word: Part): Promise<void> {
    await writeJson(`lastActivatedItemTopic${id}${course}${topic ?? ''}`, word)
    if (!topic) return
    // Topics begin with a letter that gives their order.
    await changeText(`highestActivatedTopic${id}${course}`, (text) =>
      topic > parseJson(text, '') ? toJson(topic) : null,
    )
  }

  getHighestActivatedTopic(id: Part, course: string): Promise<string> {
    return readJson(`highestActivatedTopic${id}${course}`, '')
  }

  async getIsFirstPlayback(id: Part, language: string, cleanedTitle: string): Promise<boolean> {
    return !(await readJson(`isNotFirstPlayback${id}${language}${cleanedTitle}`, false))
  }

  setIsFirstPlaybackDone(id: Part, language: string, cleanedTitle: string): Promise<void> {
    return writeJson(`isNotFirstPlayback${id}${language}${cleanedTitle}`, true)
  }

  getIsFirstRepetition(id: Part): Promise<boolean> {
    return readJson(`isFirstRepetition${id}`, true)
  }

  setIsFirstRepetition(value: boolean, id: Part): Promise<void> {
    return unawaited(writeJson(`isFirstRepetition${id}`, value))
  }

  getActiveChallengeId(id: Part): Promise<string | null> {
    return readText(`ACTIVE_CHALLENGE_ID${id}`)
  }

  setActiveChallengeId(id: Part, challengeId: Part): Promise<void> {
    return writeText(`ACTIVE_CHALLENGE_ID${id}`, String(challengeId))
  }

  // Matches that wait for the other player, in their stored form

  saveAsyncDuzuduver(id: Part, matchId: string, match: object): Promise<void> {
    return setMember(`asynchDuzuDuveres${id}`, matchId, match)
  }

  /** `change` gets the stored match, if there is one. No other window writes in between. */
  changeAsyncDuzuduver(id: Part, matchId: string, change: (stored: object) => object): Promise<void> {
    return changeMember(`asynchDuzuDuveres${id}`, matchId, (stored) => change((stored ?? {}) as object))
  }

  async getAsyncDuzuduver(id: Part, matchId: string): Promise<object> {
    return memberOf((await this.getAsyncDuzuduveres(id)) ?? {}, matchId) ?? {}
  }

  getAsyncDuzuduveres(id: Part): Promise<Record<string, object> | null> {
    return readJson<Record<string, object> | null>(`asynchDuzuDuveres${id}`, null)
  }

  removeAsyncDuzuduver(id: Part, matchId: string): Promise<void> {
    return setMember(`asynchDuzuDuveres${id}`, matchId)
  }

  // By the user's id on the back end

  /** Whether the user `ownId` has asked the user `backEndId` to become a friend. */
  async getInvitedUser(backEndId: string, ownId: string): Promise<boolean> {
    const askers = await readJson<Json | boolean>(`invitedUsers${backEndId}`, false)
    // Earlier versions didn't note who had asked.
    return typeof askers === 'boolean' ? askers : memberOf(askers, ownId) === true
  }

  setInvitedUser(backEndId: string, ownId: string, isInvited: boolean): Promise<void> {
    return setMember(`invitedUsers${backEndId}`, ownId, isInvited || undefined)
  }

  isPreventReview(backEndId: string): Promise<boolean> {
    return readJson(`preventReview${backEndId}`, false)
  }

  setPreventReview(backEndId: string, isPrevented: boolean): Promise<void> {
    return writeJson(`preventReview${backEndId}`, isPrevented)
  }

  getInitialMatch(backEndId: string): Promise<boolean> {
    return this.keyExists(`initialMatch${backEndId}`)
  }

  setInitialMatch(backEndId: string): Promise<void> {
    return writeJson(`initialMatch${backEndId}`, true)
  }

  removeInitialMatch(backEndId: string): Promise<void> {
    return removeEntries([`initialMatch${backEndId}`])
  }

  getUserCreationDate(backEndId: string): Promise<number> {
    return readJson(`userCreationDate${backEndId}`, 0)
  }

  setUserCreationDate(backEndId: string): Promise<void> {
    return writeJson(`userCreationDate${backEndId}`, midnight())
  }

  removeUserCreationDate(backEndId: string): Promise<void> {
    return removeEntries([`userCreationDate${backEndId}`])
  }

  /** True once for each higher count: then the new stickers are to be announced. */
  getShowStickerPopUp(backEndId: string, count: number): Promise<boolean> {
    return isNewCount(`showStickerPopUp${backEndId}`, count)
  }

  setShowStickerPopUp(backEndId: string, count: number): Promise<void> {
    return writeJson(`showStickerPopUp${backEndId}`, count)
  }

  getShowStickerPopUpAfterMatch(backEndId: string, count: number): Promise<boolean> {
    return isNewCount(`showStickerPopUpAfterMatch${backEndId}`, count)
  }

  setShowStickerPopUpAfterMatch(backEndId: string, count: number): Promise<void> {
    return writeJson(`showStickerPopUpAfterMatch${backEndId}`, count)
  }

  getOptinPopupShown(backEndId: string): Promise<string | null> {
    return readText(`optinPopupShown${backEndId}`)
  }

  setOptinPopupShown(time: number, backEndId: string): Promise<void> {
    return writeJson(`optinPopupShown${backEndId}`, time)
  }

  // For the whole device

  getActiveLanguage(callback: (language: string | null) => void, onFailure: (failure: unknown) => void): void {
    readJson<string | null>('language.active', null).then(callback, onFailure)
  }

  setActiveLanguage(language: string): Promise<void> {
    return unawaited(writeJson('language.active', language))
  }

  notFirstDuzuDuver(type: string, ifSet: Callback, ifNotSet: Callback): void {
    checkFlag(`report.notFirstDuzuDuver_${type}`, ifSet, ifNotSet)
  }

  setNotFirstDuzuDuver(type: string, value: boolean): Promise<void> {
    return setFlag(`report.notFirstDuzuDuver_${type}`, value)
  }

  notFirstTraining(ifSet: Callback, ifNotSet: Callback): void {
    checkFlag('report.notFirstTraining', ifSet, ifNotSet)
  }

  setNotFirstTraining(value: boolean): Promise<void> {
    return setFlag('report.notFirstTraining', value)
  }

  notSecondTraining(ifSet: Callback, ifNotSet: Callback): void {
    checkFlag('report.notSecondTraining', ifSet, ifNotSet)
  }

  setNotSecondTraining(value: boolean): Promise<void> {
    return setFlag('report.notSecondTraining', value)
  }

  getTrainingCancelPopupShown(ifSet: Callback, ifNotSet: Callback): void {
    checkFlag('report.trainingCancelPopupShown', ifSet, ifNotSet)
  }

  setTrainingCancelPopupShown(value: boolean): Promise<void> {
    return setFlag('report.trainingCancelPopupShown', value)
  }

  notFirstWritingExercise(ifSet: Callback, ifNotSet: Callback): void {
    checkFlag('report.notFirstWritingExercise', ifSet, ifNotSet)
  }

  setNotFirstWritingExercise(value: boolean): Promise<void> {
    return setFlag('report.notFirstWritingExercise', value)
  }

  async getWelcomeScreenShown(): Promise<boolean> {
    return (await readText('welcomeScreenShown')) === 'true'
  }

  setWelcomeScreenShown(value: boolean): Promise<void> {
    return setFlag('welcomeScreenShown', value)
  }

  /** Another window may go on with another course: each keeps the one that it began with. */
  async getCurrentCourse(): Promise<{ language: string; title: string } | null> {
    const course = readWindowValue('course') ?? (await readJson<WindowValues['course'] | null>('currentCourse', null))
    if (course) storeWindowValue('course', course)
    return course
  }

  setCurrentCourse(language: string, title: string): Promise<void> {
    storeWindowValue('course', { language, title })
    return writeJson('currentCourse', { language, title })
  }

  getChallengePlaceInfo(): Promise<ChallengePlaceInfo | null> {
    return readJson<ChallengePlaceInfo | null>('challenge.placeInfo', null)
  }

  setChallengePlaceInfo(info: ChallengePlaceInfo): Promise<void> {
    return writeJson('challenge.placeInfo', info)
  }

  saveLanguageIndexForRestart(index: number): Promise<void> {
    return writeJson('languageindexforrestart', index)
  }

  getLanguageIndexAfterRestart(): Promise<number> {
    return readAndRemoveJson('languageindexforrestart', -1)
  }

  saveLangKeyForRestart(key: string): Promise<void> {
    return writeJson('langkeyforrestart', key)
  }

  getLangKeyAfterRestart(): Promise<string> {
    return readAndRemoveJson('langkeyforrestart', '')
  }
}

export interface ChallengePlaceInfo {
  /** The user in this place; earlier versions didn't note it. */
  firebaseId?: string
  challengeKey: string
  /** Earlier versions didn't note it either. */
  year?: number
  /** 0 to 11. */
  month: number
  place: number
  score: number
}
