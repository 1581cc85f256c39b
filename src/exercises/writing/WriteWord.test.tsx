import { act, fireEvent, render, screen } from '@testing-library/react-native'
import { type ComponentType, createRef } from 'react'
import type { Logger } from '#/core/Logger'
import { WordModel } from '#/core/records/WordModel'
import type { Exercise, ExerciseProps } from '../cards/ExerciseContract'
import { TranslationSentence } from './TranslationSentence'
import { WriteWord } from './WriteWord'
import { WriteWordSentenceMonolingualAudioImage } from './WriteWordSentenceMonolingualAudioImage'

jest.mock('#/core/useUserSettings')
jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false, onAppStateChange: () => () => {} }))

const logger = { logWarning() {} } as unknown as Logger
const isKey = (name: string) => name.length === 1 || name === 'Space'
const press = (name: string) => fireEvent(screen.getByRole('button', { name }), isKey(name) ? 'pressIn' : 'press')
function wait(ms: number) {
  for (let passed = 0; passed < ms; passed += 50) act(() => jest.advanceTimersByTime(50))
}

/** Presses these buttons, and then "Next" if there is one. */
function play(
  Writing: ComponentType<ExerciseProps>,
  text: string,
  buttons: string[],
  mode: Partial<ExerciseProps> = {},
) {
  jest.useFakeTimers()
  const reports: string[] = []
  const exercise = createRef<Exercise>()
  render(
    <Writing
      ref={exercise}
      word={WordModel.createFromObject({ Word: text, Transen: 'yes' }, 'en')}
      colorPrimary="#64d950"
      logger={logger}
      correctAnswerGiven={(revealed) => {
        reports.push(revealed ? 'revealed' : 'right')
        throw new Error('A failing host stops no card')
      }}
      wrongAnswerGiven={() => reports.push('wrong')}
      completed={() => reports.push('completed')}
      {...mode}
    />,
  )
  act(() => exercise.current?.swipeCardIn())
  wait(700)
  for (const [index, name] of buttons.entries()) {
    press(name)
    if (name !== buttons[index + 1]) wait(100)
  }
  wait(1000)
  if (!mode.noFlipping) press('Next')
  wait(100)
  return reports.join(', ')
}

test.each([
  ['one of several alternatives is a right answer', ['j', 'a', 'Check answer'], 'right'],
  ['a wrong answer can be tried again', ['j', 'Check answer', 'Try again', 'j', 'a', 'Check answer'], 'wrong, right'],
  [
    'showing the solution after a wrong answer counts no further error',
    ['Check answer', 'Show answer', 'Next'],
    'wrong, revealed',
  ],
  ['showing the solution without an answer counts as wrong', ['Show answer'], 'wrong, revealed'],
  [
    'showing the solution after a single alternative counts as wrong',
    ['j', 'a', 'Show answer', 'Next'],
    'wrong, revealed',
  ],
  [
    'showing the solution after the whole of it was written counts no error',
    [...'ja;', 'Space', ...'doch', 'Show answer'],
    'revealed',
  ],
  [
    'a second tap on "Check answer" is ignored',
    ['Check answer', 'Check answer', 'Show answer', 'Next'],
    'wrong, revealed',
  ],
])('writing a word: %s', (_, buttons, expected) => {
  expect(play(WriteWord, 'ja; doch', buttons)).toBe(`${expected}, completed`)
})

test('the keyboard has one Space key for all kinds of blanks', () => {
  const buttons = ['ç', 'a', 'Space', 'v', 'a', 'Space', '?', 'Check answer']
  expect(play(WriteWord, 'ça va\u00a0? ', buttons)).toBe('right, completed')
})

test('TranslationSentence asks for the word itself if there is no sentence', () => {
  const buttons = ['Check answer', 'Try again', 'j', 'a', 'Check answer']
  expect(play(TranslationSentence, 'ja', buttons)).toBe('wrong, right, completed')
})

test('an exercise asks for the word itself if its sentence has no `PhraseWord`', () => {
  const word = WordModel.createFromObject({ Word: 'ja', Phrase: 'Oh ja!', PhraseWord: null }, 'en')
  const buttons = ['j', 'Check answer', 'Try again', 'j', 'a', 'Check answer']
  expect(play(WriteWordSentenceMonolingualAudioImage, 'ja', buttons, { word })).toBe('wrong, right, completed')
})

test('writing the base form says that another form is needed, even after a further error', () => {
  const word = WordModel.createFromObject({ Word: 'go', Phrase: 'He #goes#.', PhraseWord: 'goes' }, 'en')
  const seen: boolean[] = []
  const look = () => seen.push(!!screen.queryByText('Another form is needed here.'))
  const mode = { word, noFlipping: true, timeoutWhenWrong: 500, wrongAnswerGiven: look }
  play(TranslationSentence, 'go', ['g', 'o', 'Check answer'], mode)
  look()
  screen.unmount()
  play(TranslationSentence, 'go', ['g', 'o', 'Check answer', 'Try again', 'g', 'Check answer'], mode)
  expect(seen).toEqual([true, true])
})

test.each([[['j', 'Check answer']], [['Show answer']]])(
  'where one answer counts, the solution is shown before the error is reported, after %j',
  (buttons) => {
    const seen: boolean[] = []
    const wrongAnswerGiven = () => seen.push(!!screen.queryByText('ja; doch') && !screen.queryByRole('button'))
    play(WriteWord, 'ja; doch', buttons, { noFlipping: true, timeoutWhenWrong: 500, wrongAnswerGiven })
    expect(seen).toEqual([true])
  },
)
