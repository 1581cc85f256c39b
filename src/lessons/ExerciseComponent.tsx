import { type ComponentType, useEffect, useRef, useState } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { LanguageTables } from '#/core/LanguageTables'
import type { Logger } from '#/core/Logger'
import type { LessonText } from '#/core/records/lessons'
import type { ScreenProps } from '#/core/routes'
import { loadUserStatistics } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { AudioComponent, type AudioComponentControls } from '#/exercises/cards/AudioComponent'
import type { Exercise } from '#/exercises/cards/ExerciseContract'
import { useUserSettings } from '#/exercises/cards/useUserSettings'
import type { HostProps } from '#/exercises/exercises'
import { LESSON_EXERCISE_TYPES } from '#/exercises/exerciseTypes'
import { getVolume, vibrate } from '#/platform/device'
import { addressOf } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { tellFailure } from '#/ui/popups/tellFailure'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { useOpening } from '#/ui/useOpening'
import type { ExerciseRound } from './ExerciseResult'
import { validateExercises } from './lessonItems'
import { LONGEST_WAIT } from './usePictures'

const activeCourse = ({ stateContainer }: ApplicationStore) =>
  stateContainer.getState().userCourses.activeUserCourse?.userLanguage

async function prepare(logger: Logger, params: ScreenProps<'ExerciseComponent'>['route']['params']) {
  const { exercise, languageTitle } = params
  const content = exercise.content ?? []
  const ids = content.flatMap(({ word }) => (word ? Number(word) : []))
  const database = new LocalDatabaseService(logger)
  const words = ids.length > 0 ? await database.getWordsForLanguageTitle(languageTitle, ids) : []
  const { lessonExercise, LESSON_MODE } = await import('#/exercises/exercises')
  const { MultipleChoiceQuestionChooseAnswer } = await import('./MultipleChoiceQuestionChooseAnswer')
  return {
    exercises: await validateExercises(content, words),
    mode: LESSON_MODE,
    find: (type: string): ComponentType<HostProps> | undefined =>
      type === LESSON_EXERCISE_TYPES.MC_QUESTION_CHOOSE_ANSWER
        ? MultipleChoiceQuestionChooseAnswer
        : lessonExercise(type),
  }
}

/** Keeps the best score. What a round adds to it counts for the user, unless it was a quiz. */
async function storeRound(
  store: ApplicationStore,
  id: string,
  isQuiz: boolean | undefined,
  maxPoints: number,
  wrong: number,
): Promise<ExerciseRound> {
  const { user, logger } = store
  const newResult = maxPoints - wrong
  let previousResult: number
  if (isQuiz) {
    const values = new AsyncStorageService()
    previousResult = await values.getUserSubtopicProgress(user.getId(), id)
    await values.setUserSubtopicProgress(user.getId(), id, Math.max(previousResult, newResult))
  } else {
    previousResult = await new LocalDatabaseService(logger).finishLesson(user, id, newResult)
    store.stateContainer.dispatch(loadUserStatistics(user))
    void store.requestUpload(user)
  }
  return { previousResult, scoreImprovement: Math.max(0, newResult - previousResult), newResult, maxPoints }
}

/** A lesson of words and questions, one answer for each. */
export function ExerciseComponent({ navigation, route }: ScreenProps<'ExerciseComponent'>) {
  const { params } = route
  const store = useStore()
  const { logger } = store
  const settings = useUserSettings()
  const [lesson, setLesson] = useState<Awaited<ReturnType<typeof prepare>>>()
  const [introImage, setIntroImage] = useState<string>()
  const [stage, setStage] = useState<'loading' | 'intro' | 'exercise'>('loading')
  const [activeExerciseNumber, setActiveExerciseNumber] = useState(0)
  const opening = useOpening(params)
  const exercise = useRef<Exercise>(null)
  const sounds = { right: useRef<AudioComponentControls>(null), wrong: useRef<AudioComponentControls>(null) }
  const round = useRef({ wrongAnswers: 0, hasAnswer: false })
  const pause = useRef<ReturnType<typeof setTimeout>>(undefined)
  const volumePopupShown = useRef(false)
  const course = activeCourse(store)
  const language = course?.getLanguage() ?? ''

  function start() {
    round.current = { wrongAnswers: 0, hasAnswer: false }
    setActiveExerciseNumber(0)
    setStage('exercise')
  }

  // biome-ignore lint/correctness/useExhaustiveDependencies: each opening prepares one round
  useEffect(() => {
    let isWanted = true
    const end = (error?: unknown) => {
      if (error) logger.logWarning(error)
      if (!isWanted) return
      tellFailure()
      params.onCancel()
    }
    async function open() {
      setStage('loading')
      const [prepared] = await Promise.all([prepare(logger, params), params.skipIntro || loadPicture()])
      if (!isWanted) return
      if (prepared.exercises.length === 0) return end()
      setLesson(prepared)
      if (params.skipIntro) start()
      else setStage('intro')
      checkVolume().catch((error) => logger.logInfo(error))
    }
    /** One that takes long appears when it comes. */
    async function loadPicture() {
      setIntroImage(undefined)
      const { thumbnail } = params.exercise
      if (!thumbnail) return
      const load = store.downloader
        .downloadFileIfAvailable(thumbnail)
        .then(() => isWanted && setIntroImage(addressOf(`/targetLanguagesNew/${thumbnail}`)))
        .catch((error) => logger.logWarning(error, 'error_downloading_exercise_image'))
      await Promise.race([load, TimeoutHelper.timeout(LONGEST_WAIT)])
    }
    async function checkVolume() {
      if (volumePopupShown.current || settings.getSilentMode() || (await getVolume()) > 0 || !isWanted) return
      navigation.navigate('NavigateablePopupCenter', {
        header: t('ALERT_TRAINING_MATCH__ERROR_NO_VOLUME_TITLE'),
        infoText: t('ALERT_TRAINING_MATCH__ERROR_NO_VOLUME_MESSAGE', { forkName: AppConfig.FORK_NAME }),
        cancelable: true,
        primaryColoredButton: 1,
        primaryButtonText: t('GLOBAL__OK'),
        primaryButtonAfterClose() {
          volumePopupShown.current = true
        },
      })
    }
    open().catch(end)
    return () => {
      isWanted = false
      clearTimeout(pause.current)
    }
  }, [opening])

  const active = stage === 'exercise' ? lesson?.exercises[activeExerciseNumber] : undefined
  // biome-ignore lint/correctness/useExhaustiveDependencies: each exercise comes in once
  useEffect(() => {
    if (!active) return
    const timer = setTimeout(() => exercise.current?.swipeCardIn(), activeExerciseNumber ? 0 : 100)
    return () => clearTimeout(timer)
  }, [active])

  async function completed() {
    const count = lesson?.exercises.length ?? 0
    if (activeExerciseNumber + 1 < count) {
      round.current.hasAnswer = false
      return setActiveExerciseNumber(activeExerciseNumber + 1)
    }
    setStage('loading')
    const { wrongAnswers } = round.current
    try {
      params.endOfRound(await storeRound(store, params.id, params.isQuiz, count, wrongAnswers))
    } catch (error) {
      logger.logError(error)
      tellFailure()
      params.onCancel()
    }
  }
  function answer(isRight: boolean) {
    // The first one ends the item, whatever the exercise tells after it.
    if (round.current.hasAnswer) return
    round.current.hasAnswer = true
    if (settings.getBackgroundAudio() && !settings.getSilentMode())
      sounds[isRight ? 'right' : 'wrong'].current?.play(false, 0.2)
    if (!isRight) {
      if (store.vibration) vibrate()
      round.current.wrongAnswers++
    }
    pause.current = setTimeout(completed, 200)
  }

  const locale = LanguageTables.LLONGTOL[language] ?? ''
  const textOf = (text?: LessonText) => text?.[locale] || text?.default || ''
  if (stage === 'loading' && !lesson) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  if (stage === 'intro')
    return (
      <View style={styles.screen}>
        <Header
          title={t('TITLE__TOUR')}
          onBack={params.onCancel}
          colorPrimary={store.colorPrimary}
          sponsorRight={store.sponsor}
        />
        <ScrollView contentContainerStyle={styles.intro}>
          <Heading text={textOf(params.exercise.title)} />
          <RegularText text={textOf(params.exercise.description)} />
          {!!introImage && <Image source={{ uri: introImage }} resizeMode="cover" style={styles.picture} />}
        </ScrollView>
        <SafeAreaContainer>
          <ButtonPrimary text={t('MESSAGE_MATCH__LETS_GO')} colorPrimary={store.colorPrimary} buttonPressed={start} />
        </SafeAreaContainer>
      </View>
    )
  const Component = active && lesson?.find(active.type)
  return (
    <View style={styles.screen}>
      <Header
        progress={(activeExerciseNumber + 1) / Math.max(params.exercise.content?.length ?? 1, 1)}
        onBack={params.onCancel}
        colorPrimary={store.colorPrimary}
        sponsorRight={store.sponsor}
      />
      <View style={styles.area}>
        {Component && lesson && (
          <Component
            key={activeExerciseNumber}
            ref={exercise}
            {...lesson.mode}
            {...{ language, targetLanguage: language, title: course?.getTitle(), logger, navigation }}
            word={active.word}
            possibleAnswers={active.possibleAnswers}
            user={store.user}
            colorPrimary={store.colorPrimary}
            correctAnswerGiven={() => answer(true)}
            wrongAnswerGiven={() => answer(false)}
            completed={() => !round.current.hasAnswer && void completed()}
          />
        )}
      </View>
      <AudioComponent ref={sounds.right} soundfile="right_answer_4_correct_1.mp3" logger={logger} />
      <AudioComponent ref={sounds.wrong} soundfile="wrong_answer2.mp3" logger={logger} />
    </View>
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  intro: { gap: PADDING_MEDIUM, padding: HORIZONTAL_PADDING },
  picture: { width: '100%', height: 80 * ScreenMetrics.SafeArea.vw, borderRadius: StyleConstants.BORDER_RADIUS_SMALL },
  area: { flex: 1, overflow: 'hidden' },
})
