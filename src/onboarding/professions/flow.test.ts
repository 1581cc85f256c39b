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
])('going back is possible only from a page that is at rest: %s', (_, now, isLeft) => {
  let state: State = { ...initialState, ...visitor, ...now }
  const change = (changes: Partial<State>) => {
    state = { ...state, ...changes }
  }
  const flow = { store: { setPrimaryColorToDefault() {} }, state, change } as unknown as Flow
  expect(back(flow)).toBe(isLeft)
  expect(state.sponsorID === null).toBe(isLeft)
})

test('chosenJersey returns the company’s own first jersey before its jerseys are loaded', () => {
  expect(chosenJersey(initialState, 100_020, 'm')).toBe('100020-m-0')
})
