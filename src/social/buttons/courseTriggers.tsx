import { useNavigation } from '@react-navigation/native'
import { useStore } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { TrainingOrigins } from '#/training/TrainingSessionParams'
import { TriggerButton, TriggerLink, type TriggerProps, textOf } from './triggerViews'

/** Trains the course that the event names. */
export function TrainingOutsideTrigger({ value }: TriggerProps) {
  const { user, logger } = useStore()
  const navigation = useNavigation()
  async function goToTraining() {
    const [language, title] = [textOf(value.language), textOf(value.title)]
    const course = await new LocalDatabaseService(logger).getUserLanguageByLanguageAndTitle(user, language, title)
    const parent = TrainingOrigins.TRAINING_TRIGGER
    if (course) return navigation.navigate('TrainingSessionManager', { language: course, parent })
    alert(t('ALERT_TICKER__LANGUAGE_DELETE_TITLE'), t('ALERT_TICKER__LANGUAGE_DELETE_MESSAGE'), [
      { text: t('ALERT__OK') },
      { text: t('BUTTON_TITLE_ALERT__CHOOSE_COURSE_TITLE'), onPress: () => navigation.navigate('AddCourse') },
    ])
  }
  return <TriggerButton text={t('BUTTON_TITLE__TRAINING')} onPress={goToTraining} />
}

export function ChooseCourseTrigger({ isInside }: TriggerProps) {
  const navigation = useNavigation()
  return (
    <TriggerLink
      isInside={isInside}
      text={t('BUTTON_TITLE_ALERT__CHOOSE_COURSE_TITLE')}
      onPress={() => navigation.navigate('AddCourse')}
    />
  )
}

/** For learners without an account. */
export function RegistrationTrigger() {
  const navigation = useNavigation()
  const store = useStore()
  const hasAccount = useStore(({ user }) => !!user.getFirebaseId())
  function goToRegistration() {
    if (store.user.getFirebaseId()) alert('Already registered', 'You are already registered')
    else navigation.navigate('Registration')
  }
  if (hasAccount) return null
  return <TriggerButton text={t('BUTTON_BUSINESS__COMPLETE_REGISTRATION')} onPress={goToRegistration} />
}

// Stickers have no screen that these could open.

export const StickerTrigger = ({ isInside }: TriggerProps) => (
  <TriggerLink isInside={isInside} text={t('TITLE__STICKER')} />
)

export const UnlockStickerTrigger = () => <TriggerButton text={t('BUTTON__UNLOCK_STICKER')} />

export function ChallengeTrigger({ isInside }: TriggerProps) {
  const title = t('TITLE__STICKER')
  const explain = () => alert(title, t('MESSAGE_CHALLENGE__NO_CHALLENGE_FOR_THIS_SPONSOR'))
  return <TriggerLink isInside={isInside} text={title} onPress={explain} />
}
