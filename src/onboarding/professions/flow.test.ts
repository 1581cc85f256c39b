import { back, chosenJersey, type Flow, initialState, STAGE, type State } from './flow'

const visitor: Partial<State> = {
  stage: STAGE.PROFILE,
  lastStage: [STAGE.LOGIN],
  sponsorID: 100_005,
  loadingText: null,
}

test.each<[string, Partial<State>, boolean]>([
  ['a page', {}, true],
  ['a step that runs', { goOnDisabled: true }, false],
  ['a wait for the next page', { loadingText: 'MESSAGE_ONBOARDING__INITIALIZING' }, false],
  ['the loading of courses', { stage: STAGE.CONTENT_LOADING }, false],
])('the way back from %s', (_, now, isLeft) => {
  let state: State = { ...initialState, ...visitor, ...now }
  const change = (changes: Partial<State>) => {
    state = { ...state, ...changes }
  }
  const flow = { store: { setPrimaryColorToDefault() {} }, state, change } as unknown as Flow
  expect(back(flow)).toBe(isLeft)
  expect(state.sponsorID === null).toBe(isLeft)
})

test('who comes before the jerseys of a new company wears its first one, not that of another sponsor', () => {
  expect(chosenJersey(initialState, 100_020, 'm')).toBe('100020-m-0')
})
