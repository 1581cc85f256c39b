import { bestEffort } from '#/core/bestEffort'
import { isPersonalCourse } from '#/core/courseTitle'
import { daysSinceFirstUse } from '#/core/daysSinceFirstUse'
import { EVENT_NAMES } from '#/core/eventNames'
import { isSameCourse } from '#/core/isSameCourse'
import { navigate } from '#/core/navigationRef'
import type { MilestoneModel } from '#/core/records/MilestoneModel'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { RouteName, RouteParameters } from '#/core/routes'
import { loadUserCourses, loadUserStatistics } from '#/core/state/actions'
import type { ExerciseType } from '#/exercises/exerciseTypes'
import type { ExerciseRound } from '#/lessons/ExerciseResult'
import { localized } from '#/texts/localized'
import { getCurrentLocale, t } from '#/texts/texts'
import { AD_SPACES } from '#/ui/courses/adSpaces'
import { showFailure } from '#/ui/popups/showFailure'
import { offerRegistration } from '../offerRegistration'
import type { RoundReport } from '../RoundReport'
import { SubtopicsHelper } from '../topics/SubtopicsHelper'
import { type CourseSubtopic, emptySubtopic } from '../topics/subtopic'
import { VideoHelper } from '../VideoHelper'
import { activateCourse, isOfCourse } from './activateCourse'
import { checkForMilestone, checkRound, isWithinSelection } from './checkRound'
import { chooseWords } from './chooseWords'
import { hasOutro, noOutcome, STAGE, type Stage, stagesOf } from './outroStages'
import { quitPopup } from './quitPopups'
import { courseOf, type EndedRound, isLinear, type Session, type WordRound } from './Session'

// The road of a session. Each step ends by opening a screen, whose callbacks start the next one.

/** What the next round is opened from, for analytics. */
const RoundOrigins = {
  RESULT_SCREEN: 'Training Result Screen',
  LEAGUE_PROMOTION: 'League Promotion Screen',
  BADGE_UNLOCKED: 'Badge unlocked Screen',
  SUBTOPIC_UNLOCKED: 'Subtopic unlocked Screen',
}

/** By the outro's last stage. After the prompt for reminders alone, the origin stays. */
const originAfter = {
  [STAGE.TRAINING_REMINDER]: undefined,
  [STAGE.LEAGUE_PROMOTION]: RoundOrigins.LEAGUE_PROMOTION,
  [STAGE.BADGE_UNLOCKED]: RoundOrigins.BADGE_UNLOCKED,
  [STAGE.SUBTOPIC_UNLOCKED]: RoundOrigins.SUBTOPIC_UNLOCKED,
} satisfies Record<Stage, string | undefined>

/** Tells the rounds of the whole app apart. */
let openings = 0

function open<Name extends RouteName>(session: Session, name: Name, params?: RouteParameters[Name]) {
  if (!session.isOver) (session.navigation.navigate as (route: string, params?: object) => void)(name, params as object)
}

/** Runs a step of the session, never two at once. A failure ends the session. */
export async function run(session: Session, step: () => unknown): Promise<void> {
  if (session.isBusy || session.isOver) return
  session.isBusy = true
  try {
    await step()
  } catch (error) {
    session.store.logger.logWarning(error)
    if (!session.isOver) showFailure(undefined, error)
    await endSession(session).catch(() => open(session, 'CourseOverview'))
  } finally {
    session.isBusy = false
  }
}

/** A callback of a screen, ignored once another screen is open: a second tap must not start the next step again. */
const callbackOf =
  <Values extends unknown[]>(session: Session, screen: RouteName, step: (...values: Values) => unknown) =>
  async (...values: Values): Promise<void> => {
    const { routes, index } = session.navigation.getState()
    if (routes[index].name === screen) await run(session, () => step(...values))
  }

/** Whether a flag of the device was never set. */
const isUnset = (check: (ifSet: () => void, ifNotSet: () => void) => void) =>
  new Promise<boolean>((resolve) => {
    check(
      () => resolve(false),
      () => resolve(true),
    )
  })

async function loadAllSubtopics(session: Session) {
  const { userId, key } = courseOf(session)
  const subtopics: CourseSubtopic[] = []
  for (const { id } of await session.database.getTopics(key))
    subtopics.push(...(await SubtopicsHelper.loadSubtopics(session.database, userId, key, id)))
  return subtopics
}

/** `wanted` is the course to train; else it is the active one. */
export async function startSession(session: Session, wanted?: UserLanguageModel): Promise<void> {
  const learnt = await session.database.getUserLanguages(session.store.user)
  // The learner may have given the course up while a list of its words was open.
  if (wanted && !learnt.some((course) => isSameCourse(course, wanted))) return endSession(session)
  const course = await activateCourse(session.store, wanted)
  if (!course) throw new Error('There is no course to train')
  session.course = course
  // Notifications and the feed open sessions without this flag.
  session.personalCourse ||= isPersonalCourse(course.userLanguage.getTitle())
  // Another course may be active all the same: the rest of the parameters belongs to `wanted`.
  const isWanted = !wanted || isOfCourse(course, wanted)
  if (!isWanted)
    session.plan = { ...session.plan, selectedWords: [], subtopic: emptySubtopic, topic: '', jumpToSubtopic: false }

  const { entries } = session
  const { logger, remoteConfigService: flags } = session.store
  logger.logEvent(EVENT_NAMES.TRAINING_SESSION_STARTED)
  session.isFirstTraining = await isUnset((...callbacks) => entries.notFirstTraining(...callbacks))
  session.asksForReason = await isUnset((...callbacks) => entries.getTrainingCancelPopupShown(...callbacks))
  session.hideMicro = session.isFirstTraining && (await flags.getTestValue('ShowMicrophoneFirstTraining')) === false
  session.showTurnOffExercises = (await flags.getTestValue('ShowTurnOffExercises')) === true

  if (!session.personalCourse) {
    session.allSubtopics = await loadAllSubtopics(session)
    if (session.isFirstTraining) logger.logEvent(EVENT_NAMES.FIRST_TRAINING_SESSION_SUBTOPICS_LOADED)
    session.lockedSubtopics = SubtopicsHelper.getAllLockedSubtopics(session.allSubtopics)
    if (session.isFirstTraining) logger.logEvent(EVENT_NAMES.FIRST_TRAINING_SESSION_LOCKED_SUBTOPICS_LOADED)
  }
  const lesson = session.params.multimediaSubtopic
  if (isWanted && lesson?.id) await openLesson(session, lesson)
  else await continueSession(session)
}

/** Whether the learner still has the course: another device may have given it up meanwhile. */
function isStillLearnt({ store, course }: Session) {
  const { userCourses } = store.stateContainer.getState().userCourses
  return userCourses.some((other) => isSameCourse(other, course.userLanguage))
}

/** Chooses the next round and opens it. */
async function continueSession(session: Session) {
  if (!isStillLearnt(session)) return endSession(session)
  const { plan, lesson, round, error } = await chooseWords(session)
  session.plan = plan
  if (error) throw error
  if (lesson) return openLesson(session, lesson)
  if (!round) return openNothingLeft(session)
  const stage = await stageOf(session, round)
  const isFirstRound = session.wordsCountSession === 0
  if (isFirstRound && session.params.skipIntroScreen) openTraining(session, round)
  else openIntro(session, round, stage)
}

type IntroStage = RouteParameters['IntroTraining']['stage']

/** Also notes that the user has begun to repeat. */
async function stageOf({ entries, store }: Session, { isNewSet }: WordRound): Promise<IntroStage> {
  if (isNewSet) return 'newWords'
  const userId = store.user.getId()
  const isFirstRepetition = await entries.getIsFirstRepetition(userId)
  if (!isFirstRepetition) return 'repetition'
  void entries.setIsFirstRepetition(false, userId)
  return 'firstRepetition'
}

async function openNothingLeft(session: Session) {
  const lacksWords = await session.database.lacksWords(session.course.targetLanguage)
  open(session, 'NavigateablePopupCenter', {
    header: t(lacksWords ? 'POPUP_TITLE__DOWNLOAD_CONTENT_UNFINISHED' : 'START_COURSE__EVERTHING_LEARNED_TITLE'),
    infoText: t(lacksWords ? 'POPUP_INFO__DOWNLOAD_CONTENT_UNFINISHED' : 'START_COURSE__EVERTHING_LEARNED_MESSAGE'),
    primaryButtonText: t('GLOBAL__OK'),
    primaryButtonAfterClose: () => run(session, () => endSession(session)),
    primaryColoredButton: 1,
    cancelable: false,
  })
}

function openIntro(session: Session, round: WordRound, stage: IntroStage) {
  const { plan, allSubtopics, isFirstTraining } = session
  open(session, 'IntroTraining', {
    words: round.words,
    subtopicName: localized(plan.subtopic.name),
    stage,
    subtopics: allSubtopics,
    isFirstTraining,
    startTraining: callbackOf(session, 'IntroTraining', () => openTraining(session, round)),
    dontStartTraining: callbackOf(session, 'IntroTraining', () => endSession(session)),
  })
}

/** Downloads the goals that other devices have shown, so that none is celebrated again after the round. */
const syncBeforeRound = ({ store }: Session) => void store.requestSync(store.user)

function openTraining(session: Session, round: WordRound) {
  syncBeforeRound(session)
  const { course, hideMicro, showTurnOffExercises } = session
  const { words, isNewSet, noWordsDue } = round
  void session.store.logger.logTrainingEvent(EVENT_NAMES.TRAINING_STARTED, {
    ...eventDetails(session),
    origin: session.origin,
  })
  session.round = round
  open(session, 'Training', {
    opening: ++openings,
    course,
    words,
    isNewSet,
    noWordsDue,
    hideMicro,
    showTurnOffExercises,
    increaseDueDate: !isLinear(session),
    endOfTraining: callbackOf(session, 'Training', (report: RoundReport) => endRound(session, report)),
    cancelTraining: (report, exerciseType) => askToQuit(session, report, exerciseType),
    endSession: callbackOf(session, 'Training', () => endSession(session)),
  })
}

const eventDetails = (session: Session) => {
  const { language, title } = courseOf(session)
  return {
    COURSE: `${language}_${title}`,
    mother_tongue: getCurrentLocale(),
    daysSinceFirstUse: daysSinceFirstUse(session.store.user),
  }
}

/** Also opens it again after its end. */
async function openLesson(session: Session, lesson: CourseSubtopic) {
  const { store, course, database, entries, isFirstTraining } = session
  syncBeforeRound(session)
  session.openedLessons.add(lesson.id)
  const { audio, video, article, exercise } = lesson
  if (!audio && !video && !article && exercise) return openExercise(session, lesson)

  const { user, logger } = store
  const end = () => celebrate(session, { lesson })
  /** It counts as done once there is something to hear, to see or to read. */
  const markDone = () =>
    database
      .noteOpenedLesson(user, lesson.id)
      .then(() => store.requestSync(user))
      .catch((error) => logger.logInfo(error))
  const recorded = (media: { thumbnail?: string; subtitlesPath: Readonly<Record<string, string>> }) => ({
    title: localized(lesson.name),
    thumbnailURI: media.thumbnail ?? '',
    subtitlesURI: media.subtitlesPath,
    language: course.userLanguage,
    timeSinceLastScreen: performance.now(),
    onLoaded: markDone,
    onBack: callbackOf(session, 'VideoView', end),
  })
  if (audio)
    open(session, 'VideoView', { ...recorded(audio), resolution: 'audio', URIs: { audio: audio.path.default } })
  else if (video) {
    const wanted = await entries.getUserSetDefaultVideoResolution(store.user.getId())
    const { videoResolution, videoURIs } = VideoHelper.chooseFilm(video.path, wanted)
    if (isFirstTraining) store.logger.logEvent(EVENT_NAMES.FIRST_TRAINING_SESSION_GO_TO_VIDEO_SCREEN)
    const videoFullscreen = course.targetLanguage.getVideoFullscreen()
    open(session, 'VideoView', { ...recorded(video), resolution: videoResolution, URIs: videoURIs, videoFullscreen })
  } else if (article) {
    void markDone()
    open(session, 'ArticleComponent', {
      article,
      course: course.userLanguage,
      onBack: callbackOf(session, 'ArticleComponent', end),
    })
  }
}

function openExercise(session: Session, lesson: CourseSubtopic, skipIntro?: true) {
  const { exercise, id, languageTitle } = lesson
  if (!exercise) return
  open(session, 'ExerciseComponent', {
    course: session.course.userLanguage,
    exercise,
    id,
    languageTitle,
    skipIntro,
    onCancel: callbackOf(session, 'ExerciseComponent', () => endSession(session)),
    onEmpty: callbackOf(session, 'ExerciseComponent', () => {
      session.outcome = noOutcome
      return continueSession(session)
    }),
    endOfRound: callbackOf(session, 'ExerciseComponent', (exerciseRound: ExerciseRound) => {
      const points = exerciseRound.scoreImprovement
      return celebrate(session, { lesson, exerciseRound, points, gainedPoints: points })
    }),
  })
}

function askToQuit(session: Session, report: RoundReport, exerciseType?: ExerciseType) {
  const { round, isBusy } = session
  if (!round || isBusy) return
  const quit = () => {
    // Given now, or once before.
    session.asksForReason = false
    return run(session, () => endRound(session, report, true))
  }
  open(session, 'NavigateablePopupCenter', quitPopup(session, round, report, exerciseType, quit))
}

/** A round counts once, whether it was played to its end or left. */
async function endRound(session: Session, report: RoundReport, isQuit = false) {
  const { store, database, round } = session
  if (!round) return
  session.round = undefined
  const { words, isNewSet } = round
  const { activeWordNumber, errors, correctAnswers, gainedPoints, pass } = report
  store.stateContainer.dispatch(loadUserStatistics(store.user))
  const count = activeWordNumber + 1 + (isNewSet ? pass * (words.length - errors) : 0)
  store.logger.logEvent(EVENT_NAMES.SPONSOR_LOGO_SHOWN_BUNCH, {
    COUNT: count,
    AD_SPACE: AD_SPACES.TRAINING,
    SPONSOR_ID: store.sponsor.getSponsorID(),
    SPONSOR_NAME: store.sponsor.getName(),
  })
  void store.logger.logTrainingEvent(EVENT_NAMES.TRAINING_COMPLETED, {
    ...eventDetails(session),
    usersTotalPoints: (await database.getStatistics(store.user.getId())).getScore(),
    learned_vocabulary: count,
  })
  session.result = { wordsCount: count, correctAnswers, isRepetition: !isNewSet }
  session.wordsCountSession += isNewSet ? count / 2 : count
  session.correctAnswersSession += correctAnswers
  if (!isQuit) {
    session.rankingPoints += correctAnswers
    return celebrate(session, { points: correctAnswers, gainedPoints })
  }
  // The training screen sends only what was played to its end.
  void store.requestSync(store.user)
  await endSession(session)
}

/** After each round: the screen of a reached milestone, then the outro with what `checkRound` has found, or the result. */
async function celebrate(session: Session, ended: EndedRound) {
  const milestone = await checkForMilestone(session)
  const goOn = () => openOutcome(session, ended, milestone)
  if (!milestone) return goOn()
  open(session, 'MilestoneScreen', { milestone, continueSession: callbackOf(session, 'MilestoneScreen', goOn) })
}

async function openOutcome(session: Session, ended: EndedRound, milestone?: MilestoneModel) {
  const { lesson, exerciseRound } = ended
  const outcome = await checkRound(session, ended, milestone)
  session.outcome = outcome
  if (outcome.subtopic) session.lockedSubtopics = SubtopicsHelper.getAllLockedSubtopics(session.allSubtopics)
  const showResultScreen = !hasOutro(outcome)
  const lastStage = stagesOf(outcome).at(-1)
  if (showResultScreen && !exerciseRound) session.origin = RoundOrigins.RESULT_SCREEN
  else if (lastStage) session.origin = originAfter[lastStage] ?? session.origin
  if (showResultScreen) return openResult(session, ended)

  const answer = (step: (session: Session) => unknown) => callbackOf(session, 'OutroTraining', () => step(session))
  open(session, 'OutroTraining', {
    ...outcome,
    noLastScreen: isWithinSelection(session) || !!exerciseRound,
    timestamp: Date.now(),
    continueSession: answer(continueSession),
    endSession: answer(endSession),
    goToResultScreen: answer(() => openResult(session, ended)),
    returnToMultimediaSubtopic: lesson ? answer(() => openLesson(session, lesson)) : null,
  })
}

function openResult(session: Session, { lesson, exerciseRound }: EndedRound) {
  if (lesson && exerciseRound)
    return open(session, 'ExerciseResult', {
      ...exerciseRound,
      finishExercise: callbackOf(session, 'ExerciseResult', () => endSession(session)),
      redoExercise: callbackOf(session, 'ExerciseResult', () => openExercise(session, lesson, true)),
    })
  const answer = (step: (session: Session) => unknown) => callbackOf(session, 'TrainingResult', () => step(session))
  open(session, 'TrainingResult', {
    ...session.result,
    numSelectedWords: session.totalNumberSelectedWords,
    totalWordsCount: session.wordsCountSession,
    isVideo: lesson?.video ? true : null,
    isAudio: lesson?.audio ? true : null,
    isArticle: lesson?.article ? true : null,
    continueSession: answer(continueSession),
    endSession: answer(endSession),
    returnToMultimediaSubtopic: lesson ? answer(() => openLesson(session, lesson)) : null,
  })
}

/** Shows the success screen after a right answer. Personal courses, and courses given up meanwhile, go home. */
export async function endSession(session: Session): Promise<void> {
  const { store, entries, course, allSubtopics, plan, correctAnswersSession } = session
  const backToStartScreen = () => open(session, 'CourseOverview')
  if (correctAnswersSession === 0 || !isStillLearnt(session)) return backToStartScreen()
  if (session.personalCourse) {
    // As the success screen does it for the others.
    store.stateContainer.dispatch(loadUserCourses(store.user))
    backToStartScreen()
    return void bestEffort(store.logger, () => offerRegistration(store.user, { navigate }))
  }

  const { id, name } = plan.subtopic
  const current = id || allSubtopics.find((subtopic) => subtopic.name.default === name.default)?.id
  if (current) {
    const { userLanguage } = course
    const place = [store.user.getId(), userLanguage.getLanguage(), userLanguage.getCleanedTitle()] as const
    await entries.setCurrentSubtopicForCourse(...place, current)
  }
  open(session, 'TrainingSuccess', {
    course: course.userLanguage,
    correctAnswers: correctAnswersSession,
    rankingPoints: session.rankingPoints,
    showTrainingReminder: !session.outcome.showTrainingReminder,
    backToStartScreen,
  })
}
