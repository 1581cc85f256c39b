import { MilestoneModel } from '#/core/records/MilestoneModel'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import type { WordModel } from '#/core/records/WordModel'
import { alert } from '#/platform/alerts'
import { MilestonesService } from '../MilestonesService'
import type { TrainingSessionParams } from '../TrainingSessionParams'
import { LocalDatabaseService, makeLearner, makeSubtopic, service } from '../testing/testLearner'
import { makeSession } from './Session'
import { run, startSession } from './sessionSteps'

jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))
jest.mock('#/platform/alerts')
jest.mock('#/platform/credentials')
jest.mock('#/notifications/ReminderService', () => ({
  // No question about reminders here.
  ReminderService: class {
    isReminderActive = async () => true
  },
}))

type Answers = Record<string, (...values: unknown[]) => Promise<void>>

/** Opens a session on a stack that only remembers its screens. */
async function open(params: TrainingSessionParams, learner: Awaited<ReturnType<typeof makeLearner>>) {
  const screens: { name: string; params: Record<string, unknown> }[] = []
  const navigation = {
    navigate: (name: string, given: Record<string, unknown> = {}) => void screens.push({ name, params: given }),
    // Popups are no part of the stack.
    getState: () => ({ routes: screens.filter(({ name }) => !name.includes('Popup')).slice(-1), index: 0 }),
  }
  const session = makeSession(learner.store, navigation as never, params)
  const current = () => screens[screens.length - 1]
  await run(session, () => startSession(session, params.language))
  const words = () => (current().params.words as { getId(): number }[]).map((word) => word.getId())
  return {
    ...{ session, screens, words },
    screen: () => current().name,
    params: () => current().params,
    press: (button: string, ...values: unknown[]) => (current().params as Answers)[button](...values),
  }
}

/** What a faultless round of so many words reports. */
const played = (count: number, isNewSet = true) => ({
  ...{ activeWordNumber: count - 1, errors: 0, pass: isNewSet ? 1 : 0 },
  correctAnswers: isNewSet ? 2 * count : count,
})

const film = { video: { path: { hls_480p: 'film.m3u8' }, subtitlesPath: { default: 'film.srt' } } }

test('twelve chosen words are trained in three rounds, then the course goes on', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20])])
  const selectedWords = learner.words.slice(20, 32)
  const road = await open({ selectedWords, key: 'list', skipIntroScreen: true }, learner)

  const rounds: number[][] = []
  for (const [index, size] of [5, 4, 3].entries()) {
    if (index > 0) await road.press('startTraining')
    expect(road.screen()).toBe('Training')
    rounds.push(road.words())
    await road.press('endOfTraining', played(size))
    expect(road.screen()).toBe('TrainingResult')
    expect(road.params()).toMatchObject({ numSelectedWords: 12, wordsCount: 2 * size })
    await road.press('continueSession')
  }
  expect(rounds).toEqual([
    [21, 22, 23, 24, 25],
    [26, 27, 28, 29],
    [30, 31, 32],
  ])
  expect([road.screen(), road.words(), road.params().subtopicName]).toEqual(['IntroTraining', [1, 2, 3, 4, 5], 'a'])
  expect(road.session.wordsCountSession).toBe(12)
})

test('a lesson without anything to play is skipped, even if the user has opened it', async () => {
  const lesson = makeSubtopic('quiz', null, { exercise: { content: [{ type: 'WRITE_WORD', word: '99' }] } })
  const learner = await makeLearner([lesson, makeSubtopic('a', [1, 20])])
  expect((await open({}, learner)).screen()).toBe('IntroTraining')
  const road = await open({ multimediaSubtopic: lesson }, learner)
  expect(road.screen()).toBe('ExerciseComponent')
  await road.press('onEmpty')
  expect([road.screen(), road.words()]).toEqual(['IntroTraining', [1, 2, 3, 4, 5]])
})

test('quitting tells how many of the chosen words are left to activate', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20])])
  const road = await open({ selectedWords: learner.words.slice(20, 28), key: 'list', skipIntroScreen: true }, learner)
  road.session.asksForReason = false
  const askToQuit = (correctAnswers: number) => {
    const [training, report] = [road.params() as Answers, { activeWordNumber: 0, errors: 0, pass: 0 }]
    training.cancelTraining({ ...report, correctAnswers }, 0 as never)
    const text = String(road.params().infoText)
    road.screens.pop()
    return Number(/^Words left to activate: (\d+)/.exec(text)?.[1] ?? 0)
  }
  // Two rounds of four words, each asked twice; then the course goes on.
  expect([0, 1, 4, 7].map(askToQuit)).toEqual([8, 7, 4, 4])
  await road.press('endOfTraining', played(4))
  await road.press('continueSession')
  await road.press('startTraining')
  expect([3, 4].map(askToQuit)).toEqual([1, 0])
  await road.press('endOfTraining', played(4))
  await road.press('continueSession')
  await road.press('startTraining')
  expect(askToQuit(0)).toBe(0)
})

test('a session ignores a second tap, a late quit and the buttons of a former screen', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20])])
  const road = await open({ selectedWords: learner.words.slice(0, 10), skipIntroScreen: true }, learner)
  const training = road.params() as Answers
  training.cancelTraining(played(2, false), 0 as never)
  const popup = road.params() as Answers
  await training.endOfTraining(played(5))
  await popup.primaryButtonAfterClose()
  await training.endOfTraining(played(5))
  expect([road.screen(), road.session.correctAnswersSession]).toEqual(['TrainingResult', 10])

  const result = road.params() as Answers
  await Promise.all([result.continueSession(), result.continueSession(), result.endSession()])
  await result.continueSession()
  expect([road.screen(), road.words()]).toEqual(['IntroTraining', [6, 7, 8, 9, 10]])
})

test('quitting opens the success screen after a right answer, or else the home, and uploads the progress', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20])])
  const upload = jest.spyOn(learner.store, 'requestSync')
  for (const [correctAnswers, end] of [
    [0, 'CourseOverview'],
    [1, 'TrainingSuccess'],
  ] as const) {
    const road = await open({}, learner)
    await road.press('startTraining')
    road.press('cancelTraining', { activeWordNumber: 1, errors: 0, correctAnswers, pass: 0 }, 0)
    upload.mockClear()
    await road.press('primaryButtonAfterClose')
    expect([road.screen(), upload.mock.calls.length]).toEqual([end, 1])
  }
})

test('quitting a round of own words reloads the courses of the home', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20])])
  const dispatch = jest.spyOn(learner.store.stateContainer, 'dispatch')
  const road = await open({ personalCourse: true }, learner)
  await road.press('startTraining')
  road.press('cancelTraining', { activeWordNumber: 1, errors: 0, correctAnswers: 1, pass: 0 }, 0)
  await road.press('primaryButtonAfterClose')
  expect(road.screen()).toBe('CourseOverview')
  expect(dispatch).toHaveBeenCalledWith(expect.objectContaining({ type: 'LOAD_USER_COURSES' }))
})

test('a new badge shows only if the round has gained the course enough points', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20])])
  for (const word of learner.words.slice(0, 20)) await service.setWordProgress(1, 'English', 'Basic', word, true, true)
  const road = await open({ skipIntroScreen: true }, learner)
  for (const [gainedPoints, end] of [
    [0, 'TrainingResult'],
    [1, 'OutroTraining'],
  ] as const) {
    await road.press('endOfTraining', { ...played(5), gainedPoints })
    expect(road.screen()).toBe(end)
    await road.press('continueSession')
    if (road.screen() !== 'Training') await road.press('startTraining')
  }
})

test('an unfinished round adds no points for the ranking', async () => {
  const road = await open({ skipIntroScreen: true }, await makeLearner([makeSubtopic('a', [1, 20])]))
  await road.press('endOfTraining', played(5))
  await road.press('continueSession')
  await road.press('startTraining')
  road.press('cancelTraining', { activeWordNumber: 1, errors: 0, correctAnswers: 1, pass: 0 }, 0)
  await road.press('primaryButtonAfterClose')
  expect(road.params()).toMatchObject({ correctAnswers: 11, rankingPoints: 10 })
})

test.each([
  ['words', makeSubtopic('a', [1, 20]), 'endOfTraining', played(5)],
  ['a lesson', makeSubtopic('film', null, film), 'onBack'],
] as const)(
  'a goal that was already shown on another device doesn’t show after %s',
  async (_, subtopic, end, ...report) => {
    const learner = await makeLearner([subtopic])
    const { store } = learner
    const goal = {
      ...{ milestoneId: 1, action: 'PopupAfterTraining', course: { language: 'English', title: 'Basic' }, data: {} },
      milestone: { type: 'PointsTotal', target: { amount: 0 } },
    }
    await service.deleteMilestones()
    await service.saveMilestones([MilestoneModel.serialize(MilestoneModel.createFromObject(goal as never))])
    store.milestonesService = new MilestonesService(store)
    // An upload also brings what is new.
    jest.spyOn(store, 'requestSync').mockImplementation(async () => {
      const shown = [{ id: 1, executed: true }]
      await store.setUser(await service.changeUser(1, (user) => user.setMilestonesReached(shown)))
    })
    const road = await open({ skipIntroScreen: true }, learner)
    // A round takes longer than an upload.
    await new Promise((resolve) => setTimeout(resolve, 50))
    await road.press(end, ...report)
    expect(road.screen()).not.toBe('MilestoneScreen')
  },
)

test('a session ends at home once another device has removed the course', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20])])
  const road = await open({ skipIntroScreen: true }, learner)
  await road.press('endOfTraining', played(5))
  learner.store.stateContainer.dispatch({ type: 'SET_USER_COURSES_ASYNC', userCourses: [] })
  await road.press('continueSession')
  expect(road.screen()).toBe('CourseOverview')

  // A list of words that is still open doesn't bring it back.
  const { store, course } = learner
  await service.deleteUserLanguage(store.user.getId(), 'English', 'Basic')
  store.stateContainer.dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse: null })
  expect((await open({ language: course.userLanguage }, learner)).screen()).toBe('CourseOverview')
  expect(store.stateContainer.getState().userCourses.activeUserCourse).toBeNull()
})

test('a session stays in its course until the success screen, even if the user switches to another one', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20])])
  const road = await open({}, learner)
  const userLanguage = UserLanguageModel.createFromObject({ Language: 'Deutsch', Title: 'Beginner' })
  const other = { userLanguage, targetLanguage: new TargetLanguageModel() }
  learner.store.stateContainer.dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse: other })
  await road.press('startTraining')
  expect(road.params().course).toEqual(learner.course)
  await road.press('endOfTraining', played(5))
  await road.press('endSession')
  expect([road.screen(), road.params().course]).toEqual(['TrainingSuccess', learner.course.userLanguage])
})

test('a session plays a lesson when it is next, and goes on with a subtopic that was just unlocked', async () => {
  const rule = (subtopicId: string) => ({ preRequisites: { requiredProgress: { subtopicId, requiredProgress: 0.05 } } })
  const learner = await makeLearner([
    makeSubtopic('film', null, film),
    makeSubtopic('a', [1, 10]),
    makeSubtopic('b', [11, 10], rule('a')),
  ])
  const road = await open({}, learner)
  expect(road.screen()).toBe('VideoView')
  expect(road.params()).toMatchObject({ resolution: '480p', URIs: { '480p': 'film.m3u8' } })
  const isDone = async () => (await service.getLessonResults(1)).get('film') === 1
  expect(await isDone()).toBe(false)
  const sent: boolean[] = []
  const upload = jest.spyOn(learner.store, 'requestSync').mockImplementation(async () => void sent.push(await isDone()))
  await road.press('onLoaded')
  expect(sent).toEqual([true])
  upload.mockRestore()
  await road.press('onBack')
  expect(road.params()).toMatchObject({ isVideo: true, isAudio: null })
  await road.press('returnToMultimediaSubtopic')
  expect(road.screen()).toBe('VideoView')
  await road.press('onBack')

  await road.press('continueSession')
  expect([road.screen(), road.words()]).toEqual(['IntroTraining', [1, 2, 3, 4, 5]])
  await road.press('startTraining')
  for (const word of learner.words.slice(0, 5)) await service.setWordProgress(1, 'English', 'Basic', word, true, true)
  await road.press('endOfTraining', played(5))
  expect([road.screen(), road.params().subtopic]).toMatchObject(['OutroTraining', { id: 'b' }])
  await road.press('continueSession')
  expect([road.screen(), road.params().subtopicName]).toEqual(['IntroTraining', 'b'])
})

test('a lesson that couldn’t be loaded is skipped, and comes again in the next session', async () => {
  const learner = await makeLearner([makeSubtopic('film', null, film), makeSubtopic('a', [1, 10])])
  const road = await open({}, learner)
  await road.press('onBack')
  await road.press('continueSession')
  expect([road.screen(), road.params().subtopicName]).toEqual(['IntroTraining', 'a'])
  expect((await open({}, learner)).screen()).toBe('VideoView')
})

test('a user who trains every day for two months always gets the words that are due', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20]), makeSubtopic('b', [21, 20])])
  const answer = (word: WordModel) => service.setWordProgress(1, 'English', 'Basic', word, true, true)
  let now = Date.now()
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => ++now)
  await answer(learner.words[0])
  for (let day = 0; day < 60; day++, now += 86_400_000) {
    // By the button of the home, or by a reminder.
    const way = day % 2 === 0 ? { onlyRepetitions: true, subtopic: { default: 'b' } } : {}
    const road = await open({ ...way, skipIntroScreen: true }, learner)
    while ((await service.getRepetitionCount(1, 'English', 'Basic')) > 0) {
      if (road.screen() === 'IntroTraining') await road.press('startTraining')
      expect({ day, screen: road.screen(), ...road.params() }).toMatchObject({
        day,
        screen: 'Training',
        noWordsDue: false,
      })
      const { words, isNewSet } = road.params() as { words: WordModel[]; isNewSet: boolean }
      for (const word of words) await answer(word)
      await road.press('endOfTraining', played(words.length, isNewSet))
      await road.press('continueSession')
    }
  }
  clock.mockRestore()
})

const filmPart = makeSubtopic('film', null, film)

test.each([
  ['a reminder', () => ({}), [], 6],
  ['a reminder, while few are due', () => ({}), [[4, 5, 6, 7, 8]]],
  ['the wish to repeat', () => ({ onlyRepetitions: true }), []],
  ['the list of a part', () => ({ subtopic: { default: 'b' }, jumpToSubtopic: true }), [[21, 22, 23, 24, 25]]],
  ['chosen words', (words: WordModel[]) => ({ selectedWords: words.slice(30, 33) }), [[31, 32, 33]]],
  ['a film', () => ({ multimediaSubtopic: filmPart }), ['film'], 6],
  ['the repetition of a topic that has none', () => ({ topic: 'T' }), [[4, 5, 6, 7, 8], 'next day']],
  ['the wish for new words', () => ({ onlyRepetitions: false }), [[4, 5, 6, 7, 8], [4, 5, 6, 7, 8], 'next day']],
])('after a training has begun with %s, due words come before more new ones', async (_, way, first, count = 3) => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20]), makeSubtopic('b', [21, 20]), filmPart])
  const due = learner.words.slice(0, count)
  for (const word of due) await service.setWordProgress(1, 'English', 'Basic', word, true, true)
  let now = Date.now() + 1000
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => now)
  const road = await open({ ...way(learner.words), skipIntroScreen: true }, learner)
  for (const round of [...first, due.map((word) => word.getId())]) {
    if (round === 'next day') now += 86_400_000
    else if (round === 'film') await road.press('onBack')
    else {
      if (road.screen() === 'TrainingResult') await road.press('continueSession')
      expect(road.words().sort((a, b) => a - b)).toEqual(round)
      if (road.screen() === 'IntroTraining') await road.press('startTraining')
      await road.press('endOfTraining', played(round.length))
    }
  }
  clock.mockRestore()
})

test('a course without subtopics mixes old and new words by its schedule, even after a reminder', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20])], false)
  const meet = (count: number) =>
    Promise.all(
      learner.words.slice(0, count).map((word) => service.setWordProgress(1, 'English', 'Basic', word, true, false)),
    )
  await meet(3)
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 1000)
  const begin = async () => {
    const road = await open({}, learner)
    const { subtopicName } = road.params()
    await road.press('startTraining')
    return { subtopicName, ...road.params() }
  }
  expect(await begin()).toMatchObject({ isNewSet: true, increaseDueDate: false, subtopicName: 'a' })
  await meet(8)
  clock.mockReturnValue(Date.now() + 1000)
  expect(await begin()).toMatchObject({ isNewSet: false, noWordsDue: false, increaseDueDate: false })
  clock.mockRestore()
})

test('training a subtopic whose words are all deactivated repeats other words that are due', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20]), makeSubtopic('b', [21, 20])])
  for (const word of learner.words) await service.setWordProgress(1, 'English', 'Basic', word, true, false)
  await service.setDeactivatedForWords(1, 'EnglishBasic', learner.words.slice(0, 20), true, false)
  const clock = jest.spyOn(Date, 'now').mockReturnValue(Date.now() + 1000)
  const road = await open({ subtopic: { default: 'a' }, jumpToSubtopic: true, skipIntroScreen: true }, learner)
  clock.mockRestore()
  expect(road.screen()).toBe('Training')
  expect(road.params()).toMatchObject({ noWordsDue: false })
  expect(Math.min(...road.words())).toBeGreaterThan(20)
})

test('a session without words opens no round, and says why', async () => {
  const learner = await makeLearner()
  await service.setWordProgress(1, 'English', 'Basic', learner.words[0], true, true)
  await service.databaseConnector.deleteTableRows('EnglishBasic', 'Words')
  const road = await open({}, learner)
  // The catalogue says that the course has some: nothing was done that deserves praise.
  expect([road.screen(), road.params().header]).toEqual(['NavigateablePopupCenter', 'Download not finished yet'])
  await road.press('primaryButtonAfterClose')
  expect(road.screen()).toBe('CourseOverview')

  jest.spyOn(LocalDatabaseService.prototype, 'getWordsForPractice').mockRejectedValueOnce(new Error('unreadable'))
  expect((await open({}, learner)).screen()).toBe('CourseOverview')
  expect(alert).toHaveBeenCalledTimes(1)
})

test('the result of a round shows even if checking goals and badges fails', async () => {
  const learner = await makeLearner([makeSubtopic('a', [1, 20])])
  const road = await open({ skipIntroScreen: true }, learner)
  const { store } = learner
  jest.mocked(store.milestonesService.checkAndSetReachedMilestones).mockRejectedValue(new Error('broken'))
  jest.spyOn(LocalDatabaseService.prototype, 'getSkills').mockRejectedValueOnce(new Error('broken'))
  await road.press('endOfTraining', played(5))
  expect(road.screen()).toBe('TrainingResult')
})
