import { View } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { addressOf } from '#/platform/files'
import { t } from '#/texts/texts'
import { type CourseSubtopic, nameOf } from '#/training/TrainingSessionParams'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import { ReplaceTextHelper } from '#/ui/texts/ReplaceTextHelper'
import type { HomeNavigation } from './useOverview'

/** New words are left before those that are learned now. */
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
        <HeadingSmall center text={nameOf(subtopic.name)} />
        {words.map((word) => (
          <RegularText key={word.getId()} center text={word.getWord()} />
        ))}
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

/** Everything is learned for now. */
export const showGreatWork = (navigation: HomeNavigation) =>
  navigation.navigate('NavigateablePopupCenter', {
    header: t('POPUP_TITLE__GREAT_WORK'),
    infoText: t('POPUP_TEXT__GREAT_WORK'),
    cancelable: true,
    primaryColoredButton: 2,
    primaryButtonText: t('BUTTON__PICK_ANOTHER_COURSE'),
    blockBackNavigationPrimary: true,
    primaryButtonAfterClose: () => navigation.navigate('AddCourse'),
    secondaryButtonText: t('BUTTON_BADGES__CLOSE'),
    secondaryButtonStyle: 'secondary',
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

interface Locked {
  name: CourseSubtopic['name']
  imagePath?: string | null
  lockedTitle?: unknown
}

interface LockedLook {
  isVideo?: boolean
  /** The lock is a film that can be watched now. */
  opensByVideo?: boolean
  /** The way to what opens it; without one there is only "OK". */
  open?: { text: string; action: () => void }
}

/** Says what has to be done first. */
export function showLocked(navigation: HomeNavigation, item: Locked, { isVideo, opensByVideo, open }: LockedLook) {
  const text = t(opensByVideo ? 'DESC__CONTENT_LOCKED_POPUP_VIDEO' : 'DESC__CONTENT_LOCKED_POPUP', {
    preRequisiteTopicTitle: String(item.lockedTitle ?? ''),
    topicTitle: nameOf(item.name),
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
