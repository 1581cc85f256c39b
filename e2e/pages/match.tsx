// Parts of a live match by themselves: match.html?show=1. What `show` takes:
//   1 to 8      a card of this type (MATCH_EXERCISE_TYPES)
//   questions   one card after the other, as in a half
//   lobby, ready, halfTime, board
//   result      with score=7 and result=3 (GameConstants.RESULTS) for the learner
// Further parameters: language=ar, word=apple, test (the cards of a placement test), long (long names).
// What the cards report stands at the top.
import { NavigationContainer } from '@react-navigation/native'
import { createStackNavigator } from '@react-navigation/stack'
import { useEffect, useRef, useState } from 'react'
import { AppRegistry, Text, View } from 'react-native'
import { Provider } from 'react-redux'
import '#/app/animatedViews'
import { store } from '#/app/store'
import { GameConstants } from '#/core/GameConstants'
import type { Navigation } from '#/core/navigationRef'
import { MatchModel } from '#/core/records/MatchModel'
import type { WordModel } from '#/core/records/WordModel'
import { StoreContext } from '#/core/useStore'
import type { Exercise } from '#/exercises/cards/ExerciseContract'
import { CIRCLE_RISE, CountdownCircle } from '#/match/boards/CountdownCircle'
import { EmojiBoard } from '#/match/boards/EmojiBoard'
import { MatchStandings } from '#/match/boards/MatchStandings'
import { MatchWaiting } from '#/match/boards/MatchWaiting'
import { MatchWaitingHalfTime } from '#/match/boards/MatchWaitingHalfTime'
import { ProgressBar } from '#/match/boards/ProgressBar'
import { makeQuestions } from '#/match/questionSet'
import { MatchTraining } from '#/match/questions/MatchTraining'
import { matchExercises } from '#/match/questions/matchExercises'
import type { MatchExerciseType } from '#/match/questions/matchExerciseTypes'
import { MatchSuccess } from '#/match/result/MatchSuccess'
import { LobbyView } from '#/match/screen/LobbyView'
import { table as en } from '#/texts/further/en'
import { installTables, isRightToLeft, setCurrentLocale } from '#/texts/texts'
import { AppFrame } from '#/ui/layout/AppFrame'
import { loadWords } from '../exercises/courses'

const query = new URLSearchParams(location.search)
const isSet = (name: string) => query.has(name)
const show = query.get('show') ?? 'questions'
const locale = query.get('language') ?? 'en'
// Only the English page gets this table; with any other language the installed tables stay as they
// are.
if (locale === 'en') void installTables(async () => en)

const { HOME_USER, GUEST_USER } = GameConstants.PLAYER_TYPE
const { LOST, TIE, WON } = GameConstants.RESULTS
const { sponsor, logger, downloader, colorPrimary } = store
const shared = { logger, downloader, colorPrimary }
const score = Number(query.get('score') ?? 7)
/**
 * Has to be one of the RESULTS values. It is independent of `score`: `score=3` alone still counts
 * as a win, although the guest has 5.
 */
const result = Number(query.get('result') ?? WON)
const names = isSet('long')
  ? ['Wilhelmine Friederike Charlotte', 'Maximiliana-Alexandrina von Hohenstein']
  : ['Anna', 'Ben']

/**
 * The learner is the home user. The guest's result mirrors the learner's: a win makes the guest
 * lose, a tie stays a tie, and anything else makes the guest win. Only the home side follows the
 * parameters `score` and `result`; the guest's score is fixed.
 */
const match = MatchModel.createFromObject({
  homeUser: { userID: 'anna', userName: names[0], userCharacter: '0-w-1', score, result, ready: true },
  guestUser: {
    ...{ userID: 'ben', userName: names[1], userCharacter: '0-m-2', score: 5, emojiName: 'smiley' },
    result: result === WON ? LOST : result === TIE ? TIE : WON,
  },
})

/**
 * Shows either one chosen card type, word after word, or the whole training, below the standings
 * and with the reports on top. `index` matters only for the single cards, as `MatchTraining` gets
 * all questions at once and has no part in it.
 */
function Half({ words }: { words: WordModel[] }) {
  const [reports, setReports] = useState<string[]>([])
  // Made once in the initializer, so that the renders caused by reports keep the same questions.
  const [matchWords] = useState(() => makeQuestions(words))
  const [index, setIndex] = useState(0)
  // Stays null while `MatchTraining` is shown, which takes no ref here; the optional call in the
  // effect then does nothing.
  const exercise = useRef<Exercise>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: each word has a card of its own
  useEffect(() => exercise.current?.swipeCardIn(), [index])
  const report = (text: string) => setReports((texts) => [...texts, text])
  // Moves on by raising `index`, which changes the card's key and so mounts a new card. Only the
  // two `…AnswerGiven` callbacks come through here; the `…AnswerFeedback` ones report and leave
  // the card in place.
  const next = (text: string) => {
    report(text)
    setIndex((last) => last + 1)
  }
  // `show=3` picks the card of type 3. 'questions' becomes NaN, finds no card and so leads to
  // `MatchTraining`.
  const Card = matchExercises[Number(show) as MatchExerciseType]
  // Compares the word objects themselves, so `makeQuestions` has to hand on the same instances.
  // With 4 words, index 5 looks for the second word. A word without a question falls back to the
  // first question.
  const question = matchWords.find(({ word }) => word === words[index % words.length]) ?? matchWords[0]
  return (
    <View style={{ flex: 1, backgroundColor: '#f2f2f2', overflow: 'hidden' }}>
      <MatchStandings {...shared} match={match} sponsor={sponsor} homeSponsor={sponsor} guestSponsor={sponsor} />
      <View style={{ flex: 1 }}>
        <ProgressBar fill={0.4} color={colorPrimary} />
        {Card ? (
          <Card
            key={index}
            ref={exercise}
            {...question}
            isTestMatch={isSet('test')}
            correctAnswerFeedback={() => report('right')}
            wrongAnswerFeedback={() => report('wrong')}
            correctAnswerGiven={() => next('point')}
            wrongAnswerGiven={() => next('error')}
          />
        ) : (
          <MatchTraining
            matchWords={matchWords}
            addScore={() => report('point')}
            addError={() => report('error')}
            isTestMatch={isSet('test')}
          />
        )}
        <View style={{ position: 'absolute', top: -CIRCLE_RISE, alignSelf: 'center', pointerEvents: 'none' }}>
          <CountdownCircle number={27} colorPrimary={colorPrimary} />
        </View>
      </View>
      <Text aria-label="reports" style={{ position: 'absolute', fontSize: 8, color: '#787878' }}>
        {reports.join(', ')}
      </Text>
    </View>
  )
}

/**
 * Picks the part of the match that `show` names. The boards get fixed sample values and callbacks
 * that at most open or close the emoji board, so no match runs behind them.
 */
function Shown({ navigation }: { navigation: Navigation }) {
  const [words, setWords] = useState<WordModel[]>()
  // `show=board` starts with the emoji board open over the result; `show=result` starts without it
  // until `emojiPressed` opens it.
  const [isBoardVisible, setBoardVisible] = useState(show === 'board')
  // Passes `Date.now` itself as the initializer, so it is read once. The times below are offsets
  // from it and stay the same however often the page renders.
  const [now] = useState(Date.now)
  useEffect(() => {
    // Always loads the English course. Its words can't be translated into English for an English
    // speaker, so `en` takes German instead. The words are loaded for every `show`, but only
    // `Half` uses them.
    void loadWords('English', locale === 'en' ? 'de' : locale, query.get('word') ?? 'apple', {}, 20).then(setWords)
  }, [])
  // Serves as the answer to several buttons. In the lobby, where no emoji board is drawn, pressing
  // them changes nothing on screen.
  const close = () => setBoardVisible(false)
  switch (show) {
    case 'lobby':
      return (
        <LobbyView match={match} isWaiting={false} navigation={navigation as never} userReady={close} leave={close} />
      )
    case 'ready':
      // The values agree with each other: 2000 ms after the start, a countdown from 5 stands at 3.
      return (
        <MatchWaiting
          {...shared}
          counter={3}
          counterStart={5}
          timeNow={now + 2000}
          userDeviceStartTime={now}
          matchUser={match.getHomeUser()}
          sponsor={sponsor}
        />
      )
    // A frozen moment, 54 seconds after the start of the break.
    case 'halfTime':
      return (
        <MatchWaitingHalfTime
          {...shared}
          timeNow={now + 54_000}
          userDeviceStartTime={now}
          homeUser={match.getHomeUser()}
          guestUser={match.getGuestUser()}
        />
      )
    // Both show the same result screen and differ only in whether the emoji board is open at
    // first. The board is a sibling after `MatchSuccess`, so it is drawn later.
    case 'board':
    case 'result':
      return (
        <>
          <MatchSuccess
            store={store}
            navigation={navigation}
            match={match}
            userType={HOME_USER}
            opponentType={GUEST_USER}
            onButtonPrimaryPressed={() => {}}
            onButtonSecondaryPressed={() => {}}
            areFriends={isSet('friends')}
            streaks={{ ben: { opponentName: 'Ben', daysPlayed: 3, lastTimePlayedDate: now } }}
            emojiPressed={() => setBoardVisible(true)}
            showNewStickerPopUp={false}
            navigatedFrom=""
          />
          <EmojiBoard
            visible={isBoardVisible}
            unlockedCategorys={GameConstants.ALL_STICKER_CATEGORYS}
            emojiPressed={close}
            stickerPressed={close}
            back={close}
          />
        </>
      )
    // Takes 'questions' as well as the card numbers, and draws nothing until the words are there.
    default:
      return words ? <Half words={words} /> : null
  }
}

const Stack = createStackNavigator()

/**
 * The stack has a single screen and no header. It is needed because it hands `Shown` a real
 * `navigation` object, which the lobby and the result screen take as a prop.
 */
const MatchPage = () => (
  <StoreContext value={store}>
    <Provider store={store.stateContainer}>
      <AppFrame>
        <NavigationContainer>
          <Stack.Navigator screenOptions={{ headerShown: false, cardStyle: { flex: 1 } }}>
            <Stack.Screen name="Match" component={Shown as never} />
          </Stack.Navigator>
        </NavigationContainer>
      </AppFrame>
    </Provider>
  </StoreContext>
)

// The locale comes first, since `isRightToLeft` without an argument goes by the current one.
// Starting the page inside the callback also keeps the first render from using other texts.
void setCurrentLocale(locale).then(() => {
  document.documentElement.dir = isRightToLeft() ? 'rtl' : 'ltr'
  AppRegistry.registerComponent('page', () => MatchPage)
  AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
})
