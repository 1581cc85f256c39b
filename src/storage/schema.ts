import { AppConfig } from '#/core/AppConfig'
import type { CourseKey } from './sync/userData'

const WORD_LANGUAGES =
  'ar bg cz de el en es esar esmx fa fr hi hr hu hy it ja ko lt no pl pt ptbr ro ru rw sk sl sr sv sw tr ur zh zt'

const list = (names: string): readonly string[] => names.split(/\s+/)

/** The declared columns of the tables. Rows may have further fields, and every row has an `ID`. */
export const COLUMNS = {
  USERS: list(
    `Name Character Gender Club FirebaseId Mail Password Provider OnboardingCompleted Locale DeviceCountry Active
    Stickers AppReviewGiven NextAppReviewRequestStage QuorvoLeague QuorvoLeaguePoints Introductions MilestonesReached
    AcceptedOptInInfo OnboardingTimestamp`,
  ),
  USER_LANGUAGES: list('Language Title SessionCount NewSetsCount'),
  USER_LANGUAGES_TOPICS: list('Language Title Topic Activated'),
  USER_PROGRESS: list('WordID DueDate Phase Package Deactivated'),
  SESSIONS: list('Language Title Date SessionCount'),
  SETTINGS: list('Vibration AutoPlayAudio BackgroundAudio Reminder ColorScheme AutoSync SilentMode ReportContent'),
  STATISTICS: list('Score TimePlayed TrainingsScore MatchesScore SessionsCount MatchesPlayed'),
  HINTS: list('Type'),
  USER_SPONSORS: list('SponsorID Name Version Color ImgPath LinkUrl LinkText DescText ExperationDate HasNewChallenge'),
  COURSE_PACKAGES: list('PackageName PackagePath Downloaded'),
  COURSES: list(
    `available feldor category community copyright description ID id image items language lastModified
    manualWordsSelection ordering privacyPolicy publisherLogo size subtopicImages subtopics termsConditions title
    topicImages topics version videoFullscreen videoURI monoLingual`,
  ),
  WORDS: [
    ...list('ID Level Package Topic Word Phrase PhraseWord Soundfile SoundfileSentence Picture'),
    ...list(WORD_LANGUAGES).flatMap((code) => [`Trans${code}`, `Phrase${code}`]),
    'Link',
  ],
  WORDS_VERSION: list('Version'),
  LEAGUES: list('LeagueId ShortIdentifier Name Icon IsCreator HasCourseRestrictions CanEveryoneInvite Score'),
  LEAGUES_COURSES: list('LeagueId Language Title Score'),
  USER_CLUBS: list('ClubId InCL Score Name'),
  INVITATIONS: list('Type Identifier Data'),
  EVENTS: list(
    `FirebaseId Timestamp EventId EventValues EventOptions InsideTriggerValues OutsideTriggerValues Synchronized
    PairKey`,
  ),
  EVENTS_TO_DELETE: list('FirebaseId'),
  CHALLENGE_LEAGUE: list('Accepted ChallengeKey'),
  CHALLENGE: list('ChallengeId Score Rank'),
  TOPICS: list(
    `articles audioSeconds created exercises ID id imagePath items languageTitle lastModified name ordering
    preRequisites videoSeconds`,
  ),
  SUBTOPICS: list(
    `article audio created exercise ID id imagePath languageTitle lastModified name ordering preRequisites topicId
    video words`,
  ),
  MILESTONES: list(
    `MilestoneId GroupId CourseLanguage CourseTitle SponsorId MilestoneType MilestoneTarget Action DataTitle DataText
    DataImage DataTrigger DataCalc VideoPath HideMe`,
  ),
}

// The connector takes out what a database's name can't have.

/** The words of a course. Topics and translations name the course in the same way. */
export const courseDatabase = (language: string, title: string): string => language + title

/** What belongs to one user of this device: courses and days of training, settings, totals, leagues. */
export const userDatabase = (userId: number): string => `${AppConfig.DB_NAME_USER}${userId}`

/** One user's progress in the words of a course, and hints. Takes a `courseDatabase`: a `CourseKey` doesn't compile. */
export const progressDatabase = <Name extends string>(
  userId: number,
  course: Name extends CourseKey ? never : Name,
): string => userDatabase(userId) + course

export interface ProgressRow {
  ID: number
  WordID: number
  /** From when on the word is due, in ms. */
  DueDate: number
  /** 1 (new) to 11. */
  Phase: number
  Package: number
  /** The learner has switched the word off. */
  Deactivated: boolean | null
  /** The number of the row's latest change on this device. */
  Change?: number
  /** That of the latest change that switched the word off or on. */
  Switched?: number
  /** That of the latest change that began the word anew. */
  Begun?: number
  /** That of the latest change of the package alone: nothing was learnt with it. */
  Moved?: number
}

export interface WordRow {
  ID: number
  Word: string
  Package: number
  Picture?: string
  Topic?: string
  Subtopic?: string
}
