import { type ComponentType, type RefObject, useEffect, useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { AnswerSounds, type AnswerSoundsControls } from '#/exercises/cards/AnswerSounds'
import { CardSuccess } from '#/exercises/cards/CardSuccess'
import type { Exercise } from '#/exercises/cards/ExerciseContract'
import type { HostProps } from '#/exercises/exercises'
import { type ExerciseType, isCelebrated } from '#/exercises/exerciseTypes'
import { warnOfNoVolume } from '#/exercises/warnOfNoVolume'
import { vibrate } from '#/platform/device'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { PopupInfo } from '#/ui/popups/PopupInfo'
import { StyleConstants } from '#/ui/StyleConstants'
import { useNewView } from '#/ui/secondTap'
import { useBackKey } from '#/ui/useBackKey'
import { useOnce } from '#/ui/useOnce'
import { RoundPlayer, type RoundView } from './RoundPlayer'
import { progressOf } from './round'

/** Plays the rounds of a session, one after the other. */
export function Training(props: ScreenProps<'Training'>) {
  const { navigation, route } = props
  const store = useStore()
  const sounds = useRef<AnswerSoundsControls>(null)

  useOnce(() => {
    warnOfNoVolume(navigation, store).catch((error) => store.logger.logInfo(error))
  })

  return (
    <View style={styles.screen}>
      <RoundOfWords key={route.params.opening} {...props} sounds={sounds} />
      <AnswerSounds ref={sounds} />
    </View>
  )
}

interface Props extends ScreenProps<'Training'> {
  sounds: RefObject<AnswerSoundsControls | null>
}

function RoundOfWords({ navigation, route: { params }, sounds }: Props) {
  const store = useStore()
  const { colorPrimary, logger } = store
  const [exercises, setExercises] = useState<Record<ExerciseType, ComponentType<HostProps>>>()
  const [, draw] = useState<RoundView>()
  const [successes, setSuccesses] = useState(0)
  const exercise = useRef<Exercise>(null)
  const [player] = useState(() => new RoundPlayer(store, params, draw, () => sounds.current?.finished()))
  const { round, card, popUpType } = player.view

  useEffect(() => {
    async function start() {
      const { EXERCISES } = await import('#/exercises/exercises')
      setExercises(EXERCISES)
      await player.start()
    }
    start().catch((error) => player.fail(error, ERROR_IDS.TRAINING_LOAD_CONTENT_01))
    return () => player.stop()
  }, [player])

  // biome-ignore lint/correctness/useExhaustiveDependencies: each card comes in once
  useEffect(() => exercise.current?.swipeCardIn(), [card])

  useNewView(card)
  useBackKey(() => player.back())

  const course = params.course.userLanguage
  const language = course.getLanguage()
  const Component = card && exercises?.[card.type]
  return (
    <>
      <Header
        progress={progressOf(round)}
        onCloseLeft={() => player.back()}
        colorPrimary={colorPrimary}
        sponsorRight={store.sponsor}
        preventLogging
      />
      {/* Cards wait beside the screen. */}
      <View style={styles.area}>
        {Component && (
          <Component
            key={`${round.pass}-${round.activeWordNumber}`}
            ref={exercise}
            word={card.word}
            possibleAnswers={card.possibleAnswers}
            language={language}
            title={course.getTitle()}
            targetLanguage={language}
            user={store.user}
            colorPrimary={colorPrimary}
            logger={logger}
            navigation={navigation}
            hideMicro={params.hideMicro}
            useJapaneseTransliterations={language === 'Japanese' && !!card.word.getWordTransliteration()}
            hints={player.hints}
            saveHintToDB={(type) => player.saveHint(type)}
            wrongAnswerGiven={() => {
              player.wrongAnswerGiven()
              sounds.current?.wrong()
              if (store.vibration) vibrate()
            }}
            correctAnswerGiven={(revealed) => {
              player.correctAnswerGiven()
              sounds.current?.right()
              if (!revealed && isCelebrated(card.type)) setSuccesses((count) => count + 1)
            }}
            completed={() => void player.completed()}
          />
        )}
        <CardSuccess count={successes} />
      </View>
      {popUpType === 'writingExercise' && (
        <PopupInfo
          header={t('ALERT_TRAINING__WRITING_EXERCISE_TITLE')}
          infoText={t('ALERT_TRAINING__WRITING_EXERCISE_MESSAGE')}
          primaryColoredButton={2}
          primaryButtonText={t('ALERT_TRAINING__DEACTIVATE_EXERCISES_BUTTON')}
          primaryButtonAction={() => void player.turnOffWriting()}
          secondaryButtonText={t('GLOBAL_BUTTON__CONTINUE')}
          secondaryButtonAction={() => player.closePopup()}
          closePopUp={() => player.closePopup()}
          cancelable
        />
      )}
      {popUpType === 'generalError' && (
        <PopupInfo
          header={t('ALERT__AN_ERROR_OCCURED_TITLE')}
          infoText={t('GLOBAL__FATAL_ERROR_MESSAGE_VARIABLE', { publisherMailInfo: AppConfig.PUBLISHER_MAIL_INFO })}
          primaryColoredButton={1}
          primaryButtonText={t('GLOBAL__OK')}
          primaryButtonAction={params.endSession}
        />
      )}
      {popUpType === 'storageFull' && (
        <PopupInfo
          header={t('ALERT_DEVICE_STORAGE_ALMOST_FULL_TITLE')}
          infoText={t('ALERT_DEVICE_STORAGE_ALMOST_FULL_MESSAGE')}
          // The result of a finished round comes by itself once there is room.
          {...(round.isFinished
            ? { primaryButtonText: t('GLOBAL__OK'), primaryButtonAction: params.endSession }
            : {
                primaryButtonText: t('BUTTON_CHALLENGE__TRY_AGAIN'),
                primaryButtonAction: () => void player.tryAgain(),
                secondaryButtonText: t('EXERCISE_OUTRO_BUTTON_SECONDARY'),
                secondaryButtonAction: params.endSession,
              })}
        />
      )}
    </>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_2 },
  area: { flex: 1, overflow: 'hidden' },
})
