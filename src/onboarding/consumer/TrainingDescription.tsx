import { useEffect, useState } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import { EVENT_NAMES } from '#/core/eventNames'
import type { ScreenProps } from '#/core/routes'
import { loadChallengesData } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t, tDynamic } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { useBackKey } from '#/ui/useBackKey'
import { stageStyles } from './stageStyles'

/** Greets the new learner, who decides about sound and whether to train at once. */
export function TrainingDescription({ navigation }: ScreenProps<'TrainingDescription'>) {
  const store = useStore()
  const { user, logger, stateContainer, branchParameters } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const [silentMode, setSilentMode] = useState(false)
  const welcomeText = branchParameters.challengeWelcomeText
  const variant = welcomeText ? 'challenge' : 'default'

  useEffect(() => {
    if (welcomeText) stateContainer.dispatch(loadChallengesData(user, true))
  }, [welcomeText, stateContainer, user])

  function chooseSound(silent: boolean) {
    setSilentMode(silent)
    void store.changeSetting('SilentMode', silent)
  }

  const logChoice = (button_tapped: 'started' | 'skipped', screen_type: string) =>
    logger.logEvent(EVENT_NAMES.START_TRAINING_CHOICE_OPENED, { button_tapped, screen_type, silentMode })
  async function goToTraining() {
    logChoice('started', variant)
    logger.setUserProperties({ onboardingGroup: 'training' })
    try {
      await new AsyncStorageService().setStartCourseAfterOnboarding(user.getId(), true)
      navigation.navigate('MainAppStack')
    } catch (error) {
      logger.logWarning(error)
    }
  }
  function goToTicker() {
    logChoice('skipped', 'default')
    navigation.navigate('MainAppStack')
  }
  function goToChallenge() {
    logChoice('started', 'challenge')
    store.goToChallenge = true
    navigation.navigate('MainAppStack')
  }
  useBackKey(goToTicker)

  const startCourse = t('BUTTON__TRAINING_DESCRIPTION_START_COURSE')
  const [first, second] = welcomeText
    ? [
        { text: t('BUTTON__START_CHALLENGE'), buttonPressed: goToChallenge },
        { text: startCourse, buttonPressed: goToTraining },
      ]
    : [
        { text: startCourse, buttonPressed: goToTraining },
        { text: t('BUTTON__TRAINING_DESCRIPTION_GO_TO_COURSE_OVERVIEW'), buttonPressed: goToTicker },
      ]
  return (
    <View style={[stageStyles.screen, styles.screen]}>
      <ScrollView contentContainerStyle={styles.content}>
        <Heading text={t('ONBOARDING_START_TRAINING_TITLE', { name: user.getName() })} />
        {welcomeText ? (
          <>
            <RegularText text={tDynamic(welcomeText)} />
            <BoldText text={t('GENERAL_CHALLENGE_WELCOME_TEXT')} />
          </>
        ) : (
          <>
            <RegularText text={t('SUBTITLE__TRAINING_DESCRIPTION')} />
            <Image
              source={require('../../../assets/img/onboarding/rufo_writing.png')}
              resizeMode="contain"
              style={styles.picture}
            />
          </>
        )}
        <View role="radiogroup" style={styles.sounds}>
          {[false, true].map((silent) => {
            const isSelected = silent === silentMode
            return (
              <Touchable
                key={`${silent}`}
                role="radio"
                aria-checked={isSelected}
                aria-label={t(silent ? 'DESCRIPTION_SETTINGS__SILENT_MODE' : 'DESCRIPTION_SETTINGS__SOUND_EFFECTS')}
                onPress={() => void chooseSound(silent)}
                style={[styles.sound, isSelected && { borderColor: colorPrimary }]}
              >
                <Icon
                  name={silent ? 'volume-mute' : 'volume-down'}
                  size={0.7 * SIDE}
                  color={isSelected ? colorPrimary : COLORS.LIGHT_GREY_3}
                />
              </Touchable>
            )
          })}
        </View>
      </ScrollView>
      <View style={stageStyles.bar}>
        <ButtonPrimary {...first} />
        <ButtonSecondary {...second} />
      </View>
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants
const { vw, vh } = ScreenMetrics.SafeArea

/** Smaller on low screens, but always large enough for a finger. */
const SIDE = Math.max(40, 100 * Math.min(vh - 5, 1))
/** On low screens, the choice of the sound has to fit beneath it. */
const PICTURE = Math.min(40 * vw, 20 * vh)

const styles = StyleSheet.create({
  screen: { paddingTop: ScreenMetrics.statusBarHeight },
  content: { flexGrow: 1, gap: PADDING_MEDIUM, justifyContent: 'space-between', padding: PADDING_LARGE },
  picture: { flexGrow: 1, alignSelf: 'center', width: PICTURE, height: PICTURE, maxHeight: PICTURE },
  sounds: { flexDirection: 'row', justifyContent: 'center', gap: PADDING_MEDIUM },
  sound: {
    width: SIDE,
    height: SIDE,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderColor: COLORS.WHITE,
    borderRadius: BORDER_RADIUS_LARGE,
  },
})
