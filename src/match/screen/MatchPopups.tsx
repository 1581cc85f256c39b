import { Image, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { Navigation } from '#/core/navigationRef'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { MilestonePopup } from '#/training/MilestonePopup'
import { Icon } from '#/ui/pictures/Icon'
import { PopupInfo } from '#/ui/popups/PopupInfo'
import { PopupInfoCenter } from '#/ui/popups/PopupInfoCenter'
import { StyleConstants } from '#/ui/StyleConstants'
import { Sticker } from '../views/Sticker'
import type { LiveMatch, MatchView } from './LiveMatch'
import { latestStickerCover } from './stickerSets'

interface Props {
  view: MatchView
  live: LiveMatch
  navigation: Navigation
  doLeaveMatch: () => void
  back: () => void
}

/**
 * The popups of a match, one at a time. A reached goal comes last, as its buttons may lead away. Each `PopupInfo` has a key:
 * without it, React would draw the next one with the state of the one before, which has left already.
 */
export function MatchPopups({ view, live, navigation, doLeaveMatch, back }: Props) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  // A popup reports that it is closed when it has left. By then, the next one may be open.
  const close = () => live.view.popUpType === view.popUpType && live.update({ popUpType: '' })
  const closeStickers = () => live.update({ showNewStickerPopUp: false })
  const note = { cancelable: true, closePopUp: close, primaryButtonAction: close }

  if (view.popUpType === 'afterStart') {
    // Nothing can be lost in the lobby, nor by those who have played to the end.
    const isPlaying = !!view.match.getServerStartTime() && !live.hasEnded
    return (
      <PopupInfoCenter
        header={t('ALERT_MATCH__LEAVE_TITLE')}
        infoText={t(isPlaying ? 'ALERT_MATCH__LEAVE_AFTER_START_MESSAGE' : 'ALERT_MATCH__LEAVE_BEFORE_START_MESSAGE')}
        cancelable
        closePopUp={close}
        primaryButtonText={t(isPlaying ? 'BUTTON__GIVE_UP' : 'BUTTON__LEAVE')}
        primaryButtonAfterClose={doLeaveMatch}
        secondaryButtonText={t('BUTTON__STAY')}
        secondaryButtonStyle="secondary"
        secondaryButtonColor={colorPrimary}
      />
    )
  }
  if (view.popUpType === 'noVolume')
    return (
      <PopupInfo
        key="noVolume"
        {...note}
        header={t('ALERT_TRAINING_MATCH__ERROR_NO_VOLUME_TITLE')}
        infoText={t('ALERT_TRAINING_MATCH__ERROR_NO_VOLUME_MESSAGE', { forkName: AppConfig.FORK_NAME })}
        primaryButtonText={t('GLOBAL__OK')}
      />
    )
  if (view.popUpType === 'notFinishedYet')
    return (
      <PopupInfo
        key="notFinishedYet"
        {...note}
        header={t('ALERT_MATCH__MATCH_INVITE_NOT_FINISHED_TITLE')}
        infoText={t('ALERT_MATCH__MATCH_INVITE_NOT_FINISHED_MESSAGE', { name: live.opponent.getUserName() })}
        primaryButtonText={t('GLOBAL__OK')}
      />
    )
  if (view.popUpType === 'checkDeclined')
    return (
      <PopupInfo
        key="checkDeclined"
        header={t('MATCH_MESSAGE__DECLINED_TITLE')}
        infoText={t('MATCH_MESSAGE__DECLINED_DESC')}
        primaryButtonText={t('GLOBAL__OK')}
        primaryButtonAction={back}
      />
    )
  if (view.emojiBoardVisible) return null
  if (view.showNewStickerPopUp)
    return (
      <PopupInfo
        key="stickers"
        opensByItself
        header={t('MATCH_MESSAGE__STICKER_UNLOCKED_TITLE')}
        preText={t('MATCH_MESSAGE__STICKER_UNLOCKED_MESSAGE')}
        component={<NewStickers cover={latestStickerCover(view.friendIds.length)} color={colorPrimary} />}
        infoText={t('MATCH_MESSAGE__STICKER_UNLOCKED_DESC')}
        cancelable
        closePopUp={closeStickers}
        primaryButtonText={t('MATCH_MESSAGE__SEND_STICKER_BUTTON')}
        primaryButtonAction={() => live.update({ showNewStickerPopUp: false, emojiBoardVisible: true })}
      />
    )
  if (!view.milestoneForPopup) return null
  return (
    <MilestonePopup
      milestone={view.milestoneForPopup}
      navigation={navigation}
      onClose={() => live.update({ milestoneForPopup: undefined })}
    />
  )
}

/** Shows that the new set is behind the button that adds stickers. */
function NewStickers({ cover, color }: { cover?: number; color: string }) {
  return (
    <View style={styles.row}>
      {cover && <Image source={cover} resizeMode="contain" style={styles.cover} />}
      <Icon name="md-arrow-round-forward" size={30} color={StyleConstants.COLORS.DARK_GREY_2} />
      <Sticker stickerNumber={0} size={110}>
        <Icon name="md-add-circle" size={40} color={color} />
      </Sticker>
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: StyleConstants.PADDING_SMALL },
  cover: { width: 100, height: 100 },
})
