// biome-ignore-all lint/suspicious/noTemplateCurlyInString: milestones write their places so
import { createNavigationContainerRef, NavigationContainer } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react-native'
import type { ComponentType } from 'react'
import { Image, View } from 'react-native'
import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { EVENT_NAMES } from '#/core/eventNames'
import { MilestoneModel } from '#/core/records/MilestoneModel'
import { StoreContext } from '#/core/useStore'
import { writeText } from '#/platform/files'
import { MilestonePopup } from './MilestonePopup'
import { MilestoneScreen } from './MilestoneScreen'
import { MilestonesService } from './MilestonesService'
import { pullMilestoneTrigger } from './milestoneTriggers'
import { LocalDatabaseService, makeLearner, service } from './testing/testLearner'

jest.mock('#/platform/files')
jest.mock('#/ui/film/Film', () => ({}))
jest.mock('#/platform/keyValueStore', () => jest.requireActual('#/storage/testing/deviceDouble'))

const makeMilestone = (milestoneId: number, { amount = 0, action = 'PopupAfterTraining', ...data }: object & Goal) =>
  MilestoneModel.createFromObject({
    ...{ milestoneId, action, course: { language: 'English', title: 'Basic' } },
    milestone: { type: 'PointsTotal', target: { amount } },
    data: { title: { default: 'A goal' }, text: { default: 'Reached' }, image: '', trigger: [], calc: [], ...data },
  } as never)

interface Goal {
  amount?: number
  action?: string
}

async function makeAchiever(milestones: MilestoneModel[], Score: number) {
  const { store } = await makeLearner()
  await service.deleteMilestones()
  await service.saveMilestones(MilestoneModel.serializeMultiple(milestones))
  await service.databaseConnector.updateTable('DBUser1', 'Statistics', {}, (row) => ({ ...row, Score }))
  return { store, milestonesService: new MilestonesService(store) }
}

test('only the highest of the goals reached at once is shown, and one that can’t be stored is tried again', async () => {
  const { store, milestonesService } = await makeAchiever(
    [
      makeMilestone(1, { amount: 500 }),
      makeMilestone(2, { amount: 0, action: 'Ticker' }),
      makeMilestone(3, { amount: 100 }),
      makeMilestone(4, { amount: 521 }),
    ],
    520,
  )
  jest.spyOn(LocalDatabaseService.prototype, 'addEvent').mockRejectedValueOnce(new Error('full'))
  await milestonesService.checkAndSetReachedMilestones('English', 'Basic')
  const shown = await milestonesService.getReachedMilestoneByAction('PopupAfterTraining')
  expect(shown?.getMilestoneId()).toBe(1)
  expect(store.user.getMilestonesReached()).toEqual([
    { id: 1, executed: false },
    { id: 3, executed: true },
  ])
  await milestonesService.checkAndSetReachedMilestones('English', 'Basic')
  expect(store.user.getMilestonesReached()[2]).toEqual({ id: 2, executed: true })

  // A start checks all courses, and each change is sent.
  const changeUser = jest.spyOn(store, 'changeUser')
  await milestonesService.checkAndSetReachedMilestones('English', 'Basic')
  expect(changeUser).not.toHaveBeenCalled()
})

test.each([
  ['Score: ${amountReachedTotal}, next goal: ${next}', 'Score: 520, next goal: 1000'],
  ['${amount} and ${amount} of ${amountReachedCourse}', '500 and 500 of 0'],
  ['${bonus}', 'milestone_unformatable'],
])('getMilestoneText turns "%s" into "%s"', async (text, filled) => {
  const calc = [{ key: 'next', type: 'mul', valone: 'targetamount', valtwo: 2 }]
  const milestone = makeMilestone(1, { amount: 500, text, calc } as Goal)
  const { milestonesService } = await makeAchiever([], 520)
  expect(await milestonesService.getMilestoneText(milestone)).toBe(filled)
})

const Stack = createStackNavigator()

async function show(milestone: MilestoneModel) {
  const { store } = await makeAchiever([milestone], 520)
  await new MilestonesService(store).checkAndSetReachedMilestones('English', 'Basic')
  const logEvent = jest.spyOn(store.logger, 'logEvent').mockClear()
  const continueSession = jest.fn()
  const navigation = createNavigationContainerRef<Record<string, undefined>>()
  render(
    <StoreContext value={store}>
      <NavigationContainer ref={navigation}>
        <Stack.Navigator screenOptions={{ animation: 'none' }}>
          <Stack.Screen
            name="MilestoneScreen"
            component={MilestoneScreen as ComponentType}
            initialParams={{ milestone, continueSession }}
          />
          <Stack.Screen name="Webview" component={View} />
        </Stack.Navigator>
      </NavigationContainer>
    </StoreContext>,
  )
  const timesShown = () => logEvent.mock.calls.filter(([name]) => name === EVENT_NAMES.MILESTONE_POPUP_SHOWN).length
  await waitFor(() => expect(timesShown()).toBe(1))
  return { store, navigation, continueSession, timesShown }
}

test('a goal shows again after the user comes back to it, and only Continue goes on', async () => {
  const { store, navigation, continueSession, timesShown } = await show(makeMilestone(1, {}))
  await waitFor(() => expect(store.user.getMilestonesReached()).toEqual([{ id: 1, executed: true }]))
  await act(async () => navigation.navigate('Webview'))
  await act(async () => navigation.goBack())
  await waitFor(() => expect(timesShown()).toBe(2))
  expect(continueSession).not.toHaveBeenCalled()
  fireEvent.press(screen.getByText('Continue'))
  expect(continueSession).toHaveBeenCalledTimes(1)
})

test('a goal shows its text before its picture has loaded', async () => {
  let arrive = async () => {}
  jest.spyOn(FirebaseStorageService.prototype, 'downloadFile').mockImplementation(
    (_, path) =>
      new Promise((resolve) => {
        arrive = () => writeText(path, '').then(resolve)
      }),
  )
  await show(makeMilestone(1, { image: '/Images/trophy.png' } as Goal))
  await screen.findByText('Reached')
  const picture = () => screen.UNSAFE_getByType(Image).props.source.uri
  expect(picture()).toBeUndefined()
  await act(arrive)
  expect(picture()).toContain('/Images/trophy.png')
})

test('a goal whose text can’t be filled in is skipped, and one without a title still has its button', async () => {
  const { store, continueSession } = await show(makeMilestone(1, { text: '${bonus}' } as Goal))
  expect([continueSession.mock.calls.length, store.user.getMilestonesReached()]).toEqual([
    1,
    [{ id: 1, executed: false }],
  ])
  screen.unmount()

  const other = await show(makeMilestone(1, { title: undefined } as Goal))
  expect([screen.getByText('Reached'), screen.getByText('Continue')]).toHaveLength(2)
  expect(other.continueSession).not.toHaveBeenCalled()
})

test('a goal’s training is in its own course, else in the active one', async () => {
  const { store } = await makeLearner()
  const navigate = jest.fn()
  for (const language of ['English', 'Deutsch', '']) {
    const milestone = makeMilestone(1, {})
    milestone.getCourseLanguage = () => language
    await pullMilestoneTrigger(store, { navigate } as never, { type: 'training', text: {} }, milestone)
  }
  // Ann learns no German.
  const trained = navigate.mock.calls.map(([, { language }]) => language?.getLanguage())
  expect(trained).toEqual(['English', undefined, undefined])
})

test('a goal’s popup without a button closes by itself', async () => {
  const { store } = await makeAchiever([], 520)
  const onClose = jest.fn()
  render(
    <StoreContext value={store}>
      <MilestonePopup milestone={makeMilestone(1, {})} navigation={{} as never} onClose={onClose} />
    </StoreContext>,
  )
  await waitFor(() => expect(onClose).toHaveBeenCalledTimes(1))
})
