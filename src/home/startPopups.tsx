import { type ImageSourcePropType, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { WordModel } from '#/core/records/WordModel'
import { addressOf } from '#/platform/files'
import { localized } from '#/texts/localized'
import { t } from '#/texts/texts'
import type { CourseSubtopic } from '#/training/topics/subtopic'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { ReplaceTextHelper } from '#/ui/texts/ReplaceTextHelper'
import { untranslated } from '#/ui/untranslated'
import { hasMoreCourses } from './moreCourses'
import { bubbleText } from './StartArea'
import type { HomeNavigation } from './useOverview'

/** No later subtopic has new words, but an earlier one does: offers to learn these. */
export function showTopicFinished(
  navigation: HomeNavigation,
  subtopic: CourseSubtopic,
  words: readonly WordModel[],
  learnThem: () => void,
) {
  navigation.navigate('NavigateablePopupCenter', {
    header: t('POPUP_TITLE__TOPIC_FINISHED'),
    preText: t('POPUP_TEXT__TOPIC_FINISHED'),
    component: (
      <View style={{ alignItems: 'center' }}>
        <HeadingSmall center text={localized(subtopic.name)} />
        <View ref={untranslated}>
          {words.map((word) => (
            <RegularText key={word.getId()} center text={word.getWord()} />
          ))}
        </View>
      </View>
    ),
    cancelable: true,
    closeOnX: true,
    primaryColoredButton: 2,
    primaryButtonText: t('BUTTON__THANKS_IM_DONE'),
    secondaryButtonText: t('BUTTON__LEARN_WHATS_LEFT'),
    secondaryButtonStyle: 'secondary',
    blockBackNavigationSecondary: true,
    secondaryButtonAfterClose: learnThem,
  })
}

const question = {
  cancelable: true,
  primaryColoredButton: 2,
  secondaryButtonStyle: 'secondary',
  // The popup stays until the training covers it.
  blockBackNavigationPrimary: true,
  blockBackNavigationSecondary: true,
} as const

/** Asks whether to repeat the words that are due in other topics: in this one, there are none. */
export const askForOtherRepetitions = (
  navigation: HomeNavigation,
  dueWords: number,
  answers: { repeatCourse: () => void; learnNewWords: () => void },
) =>
  navigation.navigate('NavigateablePopupCenter', {
    ...question,
    header: t('POPUP_TITLE__MORE_REPETITIONS'),
    infoText: t('POPUP_TEXT__MORE_REPETITIONS'),
    primaryButtonText: t('BUTTON__MORE_REPETITIONS'),
    primaryButtonBubble: bubbleText(dueWords),
    primaryButtonAfterClose: answers.repeatCourse,
    secondaryButtonText: t('BUTTON__NEW_WORDS'),
    secondaryButtonAfterClose: answers.learnNewWords,
  })

/** Asks whether to repeat this topic or all of them: words are due in this one, and in others. */
export const askWhatToRepeat = (
  navigation: HomeNavigation,
  dueWords: { topic: number; course: number },
  answers: { repeatCourse: () => void; repeatTopic: () => void },
) =>
  navigation.navigate('NavigateablePopupCenter', {
    ...question,
    closeOnX: true,
    header: t('POPUP_TITLE__REPEAT_EVERYTHING'),
    infoText: t('INFO__REPEAT_WORDS_TOPIC'),
    primaryButtonText: t('BUTTON__ALL_TOPICS'),
    primaryButtonBubble: dueWords.course,
    primaryButtonAfterClose: answers.repeatCourse,
    secondaryButtonText: t('BUTTON__ONLY_THIS_TOPIC'),
    secondaryButtonBubble: dueWords.topic,
    secondaryButtonAfterClose: answers.repeatTopic,
  })

/** Everything is learned for now: another course is next, if there is one, or what isn't due yet. */
async function showNothingDue(
  navigation: HomeNavigation,
  store: ApplicationStore,
  goOn: () => void,
  {
    otherCourse,
    ...look
  }: { otherCourse: string; header: string; infoText: string; picturePath?: ImageSourcePropType },
) {
  const goOnText = t('GLOBAL__CONTINUE')
  navigation.navigate('NavigateablePopupCenter', {
    ...question,
    ...look,
    closeOnX: true,
    ...((await hasMoreCourses(store))
      ? {
          primaryButtonText: otherCourse,
          primaryButtonAfterClose: () => navigation.navigate('AddCourse'),
          secondaryButtonText: goOnText,
          secondaryButtonAfterClose: goOn,
        }
      : { primaryButtonText: goOnText, primaryButtonAfterClose: goOn }),
  })
}

export const showGreatWork = (navigation: HomeNavigation, store: ApplicationStore, goOn: () => void) =>
  showNothingDue(navigation, store, goOn, {
    header: t('POPUP_TITLE__GREAT_WORK'),
    infoText: t('POPUP_TEXT__GREAT_WORK'),
    otherCourse: t('BUTTON__PICK_ANOTHER_COURSE'),
  })

/** The same in a course of the learner's own words. */
export const showNoOwnWordsDue = (navigation: HomeNavigation, store: ApplicationStore, goOn: () => void) =>
  showNothingDue(navigation, store, goOn, {
    header: t('START_COURSE__NO_WORDS_DUE_TITLE'),
    infoText: t('START_COURSE__NO_WORDS_DUE_MESSAGE'),
    picturePath: AppConfig.MASCOT_MAP.noWordsDue,
    otherCourse: t('START_COURSE__MORE_COURSES'),
  })

/** Pictures and sounds are still on their way. */
export const showDownloadUnfinished = (navigation: HomeNavigation) =>
  navigation.navigate('NavigateablePopupCenter', {
    header: t('POPUP_TITLE__DOWNLOAD_CONTENT_UNFINISHED'),
    infoText: t('POPUP_INFO__DOWNLOAD_CONTENT_UNFINISHED'),
    cancelable: true,
    primaryColoredButton: 1,
    primaryButtonText: t('ALERT__OK'),
  })

/** The catalogue names a subtopic that holds nothing this app can show. */
export const showContentMissing = (navigation: HomeNavigation) =>
  navigation.navigate('NavigateablePopupCenter', {
    header: t('TITLE_CONTENT_NOT_AVAILABLE'),
    infoText: t('TEXT_CONTENT_NOT_AVAILABLE'),
    picturePath: AppConfig.MASCOT_MAP.locked,
    resize: 'contain',
    cancelable: true,
    closeOnX: true,
    primaryColoredButton: 1,
    primaryButtonText: t('ALERT__OK'),
  })

interface Locked {
  name: CourseSubtopic['name']
  imagePath?: string | null
  lockedTitle?: unknown
}

interface LockedLook {
  isVideo?: boolean
  /** What has to be done first is a film that can be watched now. */
  opensByVideo?: boolean
  /** The button that leads to what has to be done first; without one there is only "OK". */
  open?: { text: string; action: () => void }
}

/** Says what has to be done first. */
export function showLocked(navigation: HomeNavigation, item: Locked, { isVideo, opensByVideo, open }: LockedLook) {
  const text = t(opensByVideo ? 'DESC__CONTENT_LOCKED_POPUP_VIDEO' : 'DESC__CONTENT_LOCKED_POPUP', {
    preRequisiteTopicTitle: String(item.lockedTitle ?? ''),
    topicTitle: localized(item.name),
  })
  navigation.navigate('NavigateablePopupCenter', {
    header: t(isVideo ? 'TITLE__VIDEO_LOCKED' : 'TITLE__CONTENT_LOCKED'),
    infoTextComponent: ReplaceTextHelper.setBoldPart(text, true, StyleConstants.COLORS.DARK_GREY_3),
    cancelable: true,
    closeOnX: true,
    primaryColoredButton: 1,
    primaryButtonText: open?.text ?? t('ALERT__OK'),
    primaryButtonAfterClose: open?.action,
    ...(item.imagePath && {
      picturePath: { uri: addressOf(`/targetLanguagesNew/${item.imagePath}`) },
      pictureSize: 'fullWidth',
      pictureLocked: true,
    }),
  })
}

/** As `showLocked`, with a way to train what opens the subtopic, unless that is locked itself. */
export function showLockedSubtopic(
  navigation: HomeNavigation,
  subtopic: CourseSubtopic,
  train: (reason: CourseSubtopic) => void,
) {
  const { video, lockedReasonSubtopic: reason } = subtopic
  const isOpen = !!reason && !reason.locked
  showLocked(navigation, subtopic, {
    isVideo: !!video,
    opensByVideo: isOpen && !!reason.video,
    open: isOpen ? { text: t('TRAINING_DESCRIPTION__BUTTON_START_TRAINING'), action: () => train(reason) } : undefined,
  })
}
