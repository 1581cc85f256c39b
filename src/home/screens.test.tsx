import { NavigationContext } from '@react-navigation/native'
import { act, fireEvent, render, screen } from '@testing-library/react-native'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { AppConfig } from '#/core/AppConfig'
import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { handIn } from '#/core/services'
import { createTasks } from '#/core/state/rootTask'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import * as device from '#/platform/device'
import { setFull } from '#/storage/testing/deviceDouble'
import { LocalDatabaseService, rowsOf, service, storeProgress } from '#/storage/testing/testService'
import type { CourseSubtopic } from '#/training/topics/subtopic'
import { CourseListComponent } from './CourseListComponent'
import { QualitySurvey } from './QualitySurvey'
import { SubtopicGlossary } from './SubtopicGlossary'
import { SubtopicsOverviewComponent } from './SubtopicsOverviewComponent'
import { showGreatWork } from './startPopups'

jest.mock('#/platform/files')
jest.mock('#/ui/layout/Header', () => ({ Header: () => null }))
jest.mock('#/ui/useBackKey', () => ({ useBackKey: () => {} }))
jest.useFakeTimers()

const COURSE = 'EnglishBasic'
const subtopic = (id: string, ordering: number, words: string[], fields: object = {}): CourseSubtopic => ({
  ...{ id, ordering, topicId: 't1', languageTitle: COURSE, lastModified: 1, name: { default: id }, words },
  ...fields,
})
const fruit = subtopic('Fruit', 1, ['1', '2', '3'])
const rule = { requiredProgress: { subtopicId: 'Fruit', requiredProgress: 1 } }
const userLanguage = UserLanguageModel.createFromObject({ Language: 'English', Title: 'Basic' })
const offer = { language: 'English', title: 'Basic', subtopics: true, manualWordsSelection: true }
const course = { userLanguage, targetLanguage: TargetLanguageModel.createFromObject(offer) }
const settle = () => act(async () => jest.advanceTimersByTimeAsync(1500))

function open(children: (navigation: never) => ReactNode) {
  // Without a connection it never ends.
  const syncUser = jest.fn(() => new Promise(() => {}))
  const { store } = makeStore({ cloud: { syncUser } })
  store.user = makeUser(1, 'anna')
  store.wantedUser = store.user
  jest.spyOn(store.logger, 'logWarning').mockImplementation(() => {})
  store.stateContainer.dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse: course })
  const navigation = {
    navigate: jest.fn(),
    getState: () => ({ key: 'courses' }),
    isFocused: () => true,
    addListener: jest.fn((_: string, _listener: () => void) => () => {}),
  }
  const view = render(
    <StoreContext value={store}>
      <NavigationContext value={navigation as never}>
        <Provider store={store.stateContainer}>{children(navigation as never)}</Provider>
      </NavigationContext>
    </StoreContext>,
  )
  return { store, navigation, view, syncUser }
}

beforeEach(async () => {
  const words = ['apple', 'pear', 'plum', 'leek'].map((Word, index) => ({ ID: index + 1, Word, Package: 1 }))
  await service.updateWords('English', 'Basic', words)
  await service.updateSubtopics([fruit, subtopic('Vegetables', 2, ['4'], { preRequisites: rule })])
  await storeProgress(1, COURSE, [
    [5, 1],
    [7, 1],
  ])
})

test('learned words can be deactivated and reactivated, and a failed change keeps the choice and uploads nothing', async () => {
  const params = { course, subtopic: fruit, allSubtopics: [fruit], topicId: 't1' }
  const { store, navigation, syncUser } = open((navigation) => (
    <SubtopicGlossary navigation={navigation} route={{ params } as never} />
  ))
  await settle()
  const box = (name: string) => screen.getByRole('checkbox', { name })
  const progress = async () =>
    (await rowsOf(`DBUser1${COURSE}`, 'UserProgress')).map(({ Phase, Deactivated }) => [Phase, !!Deactivated])

  // Another device has learnt: what is shown stays until the news are read.
  const { dispatch } = store.stateContainer
  act(() => {
    dispatch({
      type: 'SET_USER_COURSES_ASYNC',
      userCourses: [UserLanguageModel.createFromObject(UserLanguageModel.serialize(userLanguage))],
    })
  })
  expect(box('pear')).toBeTruthy()
  await settle()
  // In another tab, the learner has turned to another course.
  const german = UserLanguageModel.createFromObject({ Language: 'Deutsch', Title: 'Beginner' })
  const other = { userLanguage: german, targetLanguage: new TargetLanguageModel() }
  act(() => void dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse: other }))

  fireEvent.press(box('pear'))
  expect(screen.queryByRole('checkbox', { name: 'plum' })).toBeNull()
  setFull(true)
  fireEvent.press(screen.getByRole('button', { name: 'Deactivate words' }))
  await settle()
  expect(screen.getByRole('checkbox', { name: 'pear', checked: true })).toBeTruthy()
  expect(syncUser).not.toHaveBeenCalled()
  setFull(false)
  fireEvent.press(screen.getByRole('button', { name: 'Deactivate words' }))
  await settle()
  expect(await progress()).toEqual([
    [5, false],
    [7, true],
  ])
  expect(syncUser).toHaveBeenCalledTimes(1)

  expect(screen.getByText('10')).toBeTruthy()
  fireEvent.press(box('pear'))
  fireEvent.press(screen.getByRole('button', { name: 'Reactivate words' }))
  await act(async () => navigation.navigate.mock.lastCall?.[1].primaryButtonAfterClose())
  await settle()
  expect(await progress()).toEqual([
    [5, false],
    [1, false],
  ])
  // The heading goes along.
  expect(screen.getByText('4')).toBeTruthy()
})

test('a locked subtopic says what unlocks it, even after the list failed to load', async () => {
  const read = jest.spyOn(LocalDatabaseService.prototype, 'getSubtopics').mockRejectedValueOnce(new Error('full'))
  const { navigation } = open((navigation) => (
    <SubtopicsOverviewComponent navigation={navigation} topicId="t1" topicName={{ default: 'Food' }} />
  ))
  await settle()
  expect(screen.queryByText('Fruit')).toBeNull()
  expect(screen.getByRole('button', { name: 'Start training' })).toBeTruthy()
  const visit = () => {
    act(() => {
      for (const [, listener] of navigation.addListener.mock.calls) listener()
    })
    return settle()
  }
  await visit()

  fireEvent.press(screen.getByRole('button', { name: 'Start training' }))
  await settle()
  expect(navigation.navigate.mock.lastCall?.[1].selectedWords).toHaveLength(1)
  fireEvent.press(screen.getByText('Vegetables'))
  expect(navigation.navigate).toHaveBeenCalledTimes(1)
  read.mockRejectedValueOnce(new Error('full'))
  await visit()
  fireEvent.press(screen.getByText('Vegetables'))
  const [route, popup] = navigation.navigate.mock.lastCall ?? []
  expect([route, popup.header]).toEqual(['NavigateablePopupCenter', 'This content is locked'])
  render(popup.infoTextComponent)
  expect(screen.getByText(/Fruit/)).toBeTruthy()
  popup.primaryButtonAfterClose()
  expect(navigation.navigate).toHaveBeenLastCalledWith(
    'TrainingSessionManager',
    expect.objectContaining({ subtopic: fruit.name, jumpToSubtopic: true }),
  )
  read.mockRestore()
})

test('an app that was left open since yesterday offers the words that are due today', async () => {
  const comeToFront = jest.spyOn(device, 'onComeToFront')
  const { navigation } = open((navigation) => <SubtopicsOverviewComponent navigation={navigation} />)
  await settle()
  expect(screen.getByRole('button', { name: 'Start training' })).toBeTruthy()
  jest.setSystemTime(Date.now() + 2 * 86_400_000)
  act(() => {
    for (const [listener] of comeToFront.mock.calls) listener()
  })
  await settle()
  expect(screen.getByText('2')).toBeTruthy()
  fireEvent.press(screen.getByRole('button', { name: 'Repeat words' }))
  await settle()
  expect(navigation.navigate.mock.lastCall?.[1].onlyRepetitions).toBe(true)
})

test('the start button of a course without subtopics leaves the choice of words to the training', async () => {
  const { store, navigation } = open((navigation) => <SubtopicsOverviewComponent navigation={navigation} />)
  const targetLanguage = TargetLanguageModel.createFromObject({ ...offer, subtopics: false })
  const activeUserCourse = { userLanguage, targetLanguage }
  jest.setSystemTime(Date.now() + 2 * 86_400_000)
  act(() => void store.stateContainer.dispatch({ type: 'SET_ACTIVE_USER_COURSE_ASYNC', activeUserCourse }))
  await settle()
  fireEvent.press(screen.getByRole('button', { name: 'Start training' }))
  await settle()
  const params = { language: userLanguage, parent: expect.anything() }
  expect(navigation.navigate).toHaveBeenCalledWith('TrainingSessionManager', params)
})

test('a course that is deleted without a connection disappears from the list at once', async () => {
  const german = UserLanguageModel.createFromObject({ Language: 'Deutsch', Title: 'Beginner' })
  const userCourses = [userLanguage, german]
  await service.saveUserLanguages(1, userCourses)
  handIn({
    loadTasks: async () => createTasks([]),
    createLocalDatabaseService: () => service,
    createAsyncStorageService: () => ({ getCurrentCourse: async () => null }),
  } as never)
  const { store, navigation } = open((navigation) => (
    <CourseListComponent navigation={navigation} currentCourseChangeable showDeleteIcon />
  ))
  act(() => void store.stateContainer.dispatch({ type: 'SET_USER_COURSES_ASYNC', userCourses }))
  await settle()
  fireEvent.press(screen.getByRole('button', { name: 'Delete: English Basic' }))
  void navigation.navigate.mock.lastCall?.[1].primaryButtonAfterClose()
  await settle()
  expect(screen.getByRole('button', { name: /^Delete/ }).props.accessibilityLabel).toBe('Delete: Deutsch Beginner')
})

test('"Add a new course" shows only while one of the company’s courses or the own words can be added', async () => {
  jest.replaceProperty(AppConfig, 'SHOW_EXT_APP_AS_LANG', false)
  const titles = ['Basic', 'Pictures']
  const catalogue = titles.map((title) =>
    TargetLanguageModel.createFromObject({ language: 'English', title, available: ['en'], feldor: true }),
  )
  jest.spyOn(LocalDatabaseService.prototype, 'getTargetLanguages').mockResolvedValue(catalogue)
  const { store, navigation } = open((navigation) => <CourseListComponent navigation={navigation} />)
  store.sponsor.getCourses = () => titles.map((Title) => ({ Language: 'English', Title }))
  const canAdd = async (...learnt: string[]) => {
    const userCourses = learnt.map((Title) => UserLanguageModel.createFromObject({ Language: 'English', Title }))
    act(() => void store.stateContainer.dispatch({ type: 'SET_USER_COURSES_ASYNC', userCourses } as never))
    await settle()
    // After learning everything, users are led there, too, or go on.
    await showGreatWork(navigation as never, store, () => {})
    const { primaryButtonText, secondaryButtonText } = navigation.navigate.mock.lastCall?.[1] ?? {}
    const isOffered = secondaryButtonText === 'Continue'
    expect(primaryButtonText).toBe(isOffered ? 'Choose another course' : 'Continue')
    expect(!!screen.queryByText('Add a new course')).toBe(isOffered)
    return isOffered
  }
  expect(await canAdd('Basic', '__anna__Personal')).toBe(true)
  expect(await canAdd('Basic', 'Pictures')).toBe(false)
  await service.updateWords('English', '__anna__Personal', [{ ID: 1, Word: 'fig' }])
  expect(await canAdd('Basic', 'Pictures')).toBe(true)
  expect(await canAdd('Basic', 'Pictures', '__anna__Personal')).toBe(false)
  // A company without a list has all courses for professions.
  store.sponsor.getCourses = () => null
  expect(await canAdd('Basic', '__anna__Personal')).toBe(true)
  expect(await canAdd('Basic', 'Pictures', '__anna__Personal')).toBe(false)
})

test('a survey can be sent only with at least one rating, and then closes', async () => {
  const [submit, close] = [jest.fn(async () => {}), jest.fn()]
  const headers = { firstRatingHeader: 'Usability', secondRatingHeader: 'Design', thirdRatingHeader: '' }
  render(
    <QualitySurvey
      {...headers}
      header="Do you like it?"
      submitButtonText="Send"
      submitButtonAction={submit}
      closePopUp={close}
    />,
  )
  await settle()
  fireEvent.press(screen.getByRole('button', { name: 'Send' }))
  expect(submit).not.toHaveBeenCalled()
  fireEvent.press(screen.getAllByRole('radio', { name: '5' })[1])
  fireEvent.press(screen.getAllByRole('radio', { name: '2' })[1])
  fireEvent.press(screen.getByRole('button', { name: 'Send' }))
  await settle()
  expect(submit).toHaveBeenCalledWith({
    ...{ firstSliderValue: 0, secondSliderValue: 2 },
    ...{ thirdSliderValue: -1, fourthSliderValue: -1 },
  })
  expect(close).toHaveBeenCalledTimes(1)
})
