// Plays one exercise, by the number of its type: exercises.html?type=3. Further parameters:
//   mode=oneShot       as in lessons: one answer ends the card
//   language=ar        the learner's language (en)
//   course=Deutsch     the course (English, or Deutsch for learners who speak English)
//   word=apple         the first word
//   row={"Picture":""} replaces fields of its row
//   rest               nothing moves on by itself: the card stays away once it has left
//   silent, report, hint, transliterate      switches
// What the exercise reports stands above the card.
import { useEffect, useRef, useState } from 'react'
import { AppRegistry, Pressable, ScrollView, Text, View } from 'react-native'
import { Provider } from 'react-redux'
import '#/app/animatedViews'
import { DataFunctions } from '#/core/DataFunctions'
import { Logger } from '#/core/Logger'
import type { Navigation } from '#/core/navigationRef'
import { SettingsModel } from '#/core/records/SettingsModel'
import { UserModel } from '#/core/records/UserModel'
import type { WordModel } from '#/core/records/WordModel'
import { stateContainer } from '#/core/state/stateContainer'
import { CardSuccess } from '#/exercises/cards/CardSuccess'
import type { Exercise } from '#/exercises/cards/ExerciseContract'
import { type ExerciseType, isCelebrated } from '#/exercises/exerciseTypes'
import { table as en } from '#/texts/further/en'
import { installTables, isRightToLeft, setCurrentLocale } from '#/texts/texts'
import { AppFrame } from '#/ui/layout/AppFrame'
import { PopupInfoCenter } from '#/ui/popups/PopupInfoCenter'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { type Language, loadWords } from '../exercises/courses'
import { entries } from '../exercises/entries'

const query = new URLSearchParams(location.search)
/**
 * Asks for presence alone: `?rest` and `?rest=0` both switch it on.
 */
const isSet = (name: string) => query.has(name)
const isOneShot = query.get('mode') === 'oneShot'
/** Tests find the buttons by their English texts, whatever language the words are translated into. */
void installTables(async () => en)

const locale = query.get('language') ?? 'en'
/**
 * Without a `course`, `language=ar` gives English, and no language at all gives Deutsch. The cast
 * checks nothing, so the parameter has to be a name that `loadWords` knows.
 */
const course = (query.get('course') ?? (locale === 'en' ? 'Deutsch' : 'English')) as Language
const color = '#64d950'

const logger = Object.assign(new Logger(), { activeLogLevel: 4 })
const user = UserModel.createDummyUser()

interface PlayerProps {
  type: string
  words: WordModel[]
}

/**
 * Plays the words in turn, each in a fresh card, and collects what the cards report. `index`
 * drives everything: it picks the word, keys the card and keys the stored answers. A type without
 * an entry leaves the card area empty.
 */
function Player({ type, words }: PlayerProps) {
  const Component = entries[type]
  const [index, setIndex] = useState(0)
  const [reports, setReports] = useState<string[]>([])
  const [successes, setSuccesses] = useState(0)
  const [popup, setPopup] = useState<object>()
  // The changed key mounts a new card, and React sets this ref before it runs effects, so
  // `swipeCardIn` reaches the new card and not the one that just left.
  const exercise = useRef<Exercise>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: each word has a card of its own
  useEffect(() => exercise.current?.swipeCardIn(), [index])

  // Appends through the updater because cards may call this late, from a render whose `reports` is
  // out of date; a plain assignment could lose entries.
  const report = (text: string) => setReports((texts) => [...texts, text])
  const goOn = () => {
    if (!isSet('rest')) setIndex((last) => last + 1)
  }
  // In one-shot mode the answer itself moves on, after 200 ms. Otherwise it is only reported, and
  // `completed` moves on.
  const answer = (text: string) => {
    report(text)
    if (isOneShot) setTimeout(goOn, 200)
  }

  // `index` grows without end and the remainder wraps it: with 5 words, index 5 shows the first
  // word again, still in a new card because the key is 5.
  const word = words[index % words.length]
  const others = words.filter((other) => other !== word)
  // Keeps one shuffled set of answers per index. Every report renders the player again, and
  // without the map the answers would change places under the learner's finger. A set holds the
  // right word and up to three others, so 3 loaded words give 3 answers.
  const [possibleAnswers] = useState(() => new Map<number, WordModel[]>())
  if (!possibleAnswers.has(index))
    possibleAnswers.set(index, DataFunctions.shuffle([word, ...DataFunctions.shuffle(others).slice(0, 3)]))

  const props = {
    word,
    possibleAnswers: possibleAnswers.get(index) ?? [],
    language: course,
    title: 'Beginner',
    targetLanguage: course,
    user,
    colorPrimary: color,
    logger,
    navigation: {
      // Stands in for the navigator: every target is only reported, except the popup, which opens
      // here with the parameters as its props. They are spread after `closePopUp`, so a
      // `closePopUp` among them would replace the one that clears the state.
      navigate(name: string, parameters: object = {}) {
        report(`→ ${name}`)
        if (name === 'NavigateablePopupCenter') setPopup(parameters)
      },
    } as Navigation,
    hideMicro: isOneShot,
    useJapaneseTransliterations: isSet('transliterate'),
    hints: isSet('hint') ? [] : ['DragAndDropMatch', 'DragAndDropWordParts'],
    saveHintToDB: (id: string) => report(`hint ${id}`),
    ...(isOneShot && { noFlipping: true, timeoutWhenWrong: 1000 }),
    // A revealed answer still counts as given, but it is reported by its own word and never
    // celebrated. `successes` only grows outside one-shot mode and for the types that
    // `isCelebrated` accepts.
    correctAnswerGiven(revealed?: boolean) {
      answer(revealed ? 'revealed' : 'right')
      if (!isOneShot && !revealed && isCelebrated(Number(type) as ExerciseType)) setSuccesses((count) => count + 1)
    },
    wrongAnswerGiven: () => answer('wrong'),
    completed() {
      report('completed')
      goOn()
    },
  }
  return (
    <View style={{ flex: 1, backgroundColor: '#eff2f3', overflow: 'hidden' }}>
      <View style={{ height: ScreenMetrics.topAreaHeight, justifyContent: 'center', paddingHorizontal: 16 }}>
        <Text aria-label="reports" style={{ color: '#787878' }}>
          {reports.join(', ')}
        </Text>
      </View>
      <View style={{ flex: 1 }}>
        {Component && <Component key={index} ref={exercise} {...props} />}
        <CardSuccess count={successes} />
      </View>
      {popup && <PopupInfoCenter closePopUp={() => setPopup(undefined)} {...popup} />}
    </View>
  )
}

/**
 * Assigning `?type=…` replaces the whole query and loads the page anew, so parameters such as
 * `language` are lost on the way from the menu.
 */
function Menu() {
  return (
    <ScrollView contentContainerStyle={{ padding: 16, gap: 12 }}>
      {Object.keys(entries).map((type) => (
        <Pressable key={type} role="link" onPress={() => location.assign(`?type=${type}`)}>
          <Text>{type}</Text>
        </Pressable>
      ))}
    </ScrollView>
  )
}

function ExercisesPage() {
  const [words, setWords] = useState<WordModel[]>()
  useEffect(() => {
    // `row` has to be valid JSON; without it the empty object changes no field.
    const changes = JSON.parse(query.get('row') ?? '{}')
    void loadWords(course, locale, query.get('word') ?? '', changes).then(setWords)
  }, [])
  // Null means that the parameter is absent, which brings the menu. Otherwise nothing is shown
  // until the words have loaded.
  const type = query.get('type')
  return (
    <Provider store={stateContainer}>
      <AppFrame>{type === null ? <Menu /> : words && <Player type={type} words={words} />}</AppFrame>
    </Provider>
  )
}

/**
 * These settings go into the state while the script runs, before the page is started further down,
 * so the first card already finds them.
 */
const settings = SettingsModel.createDefaultSettings()
settings.setSilentMode(isSet('silent'))
settings.setReportContent(isSet('report'))
stateContainer.dispatch({ type: 'SET_USER_SETTINGS_ASYNC', userSettings: settings })

// `isRightToLeft` is called without a language and so depends on the current locale, which has to
// be set first. The direction is in place before the first render.
void setCurrentLocale(locale).then(() => {
  document.documentElement.dir = isRightToLeft() ? 'rtl' : 'ltr'
  AppRegistry.registerComponent('page', () => ExercisesPage)
  AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
})
