import { useRef } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { EVENT_NAMES } from '#/core/eventNames'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'
import { Icon } from '#/ui/pictures/Icon'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { useDialog } from '#/ui/popups/useDialog'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { useOnce } from '#/ui/useOnce'
import { MediaPlayer } from './MediaPlayer'
import { useMedia } from './useMedia'

/** A course's preview over a dimmed screen. */
export function NavigateableVideoPopup({ navigation, route }: ScreenProps<'NavigateableVideoPopup'>) {
  const { videoURI, courseName, isOnboarding, cancelable } = route.params
  const { logger } = useStore()
  const maxTimePlayed = useRef(0)
  const isLeaving = useRef(false)
  const log = (event: string, more?: object) => {
    if (isOnboarding) logger.logEvent(event, { category: 'Onboarding', course: courseName, ...more })
  }
  function close() {
    if (isLeaving.current) return
    isLeaving.current = true
    goBackFrom({ navigation, route })
  }
  const { player } = useMedia(videoURI, 'playing', {
    onSigned: () => log(EVENT_NAMES.VIDEO_STARTED),
    onPlay: () => log(EVENT_NAMES.VIDEO_STARTED),
    onPause(position) {
      maxTimePlayed.current = Math.max(maxTimePlayed.current, position)
    },
    onError: () =>
      alert(
        t('ALERT__ERROR_TITLE'),
        t('ALERT__OTHER_ERROR_MESSAGE'),
        [{ text: t('GLOBAL__CANCEL'), style: 'cancel', onPress: close }],
        { cancelable: false },
      ),
  })
  useOnce(() => () => log(EVENT_NAMES.VIDEO_FINISHED, { maxSecondsPlayed: maxTimePlayed.current }))

  const dialog = useDialog(cancelable ? close : undefined)

  return (
    <View ref={dialog} role="dialog" aria-modal aria-label={courseName} style={styles.shade}>
      <Pressable aria-hidden tabIndex={-1} disabled={!cancelable} onPress={close} style={StyleSheet.absoluteFill} />
      <MediaPlayer
        player={player}
        loadingText={t('LOADING__LOADING_ELLIPSIS')}
        fadeOutAfter={2000}
        style={{ width: 100 * vw, height: (100 * vw * 9) / 16 }}
      />
      <Pressable role="button" aria-label={t('BUTTON_BADGES__CLOSE')} onPress={close} style={styles.close}>
        <Icon name="ios-close" size={40} color={StyleConstants.COLORS.LIGHT_GREY_3} />
      </Pressable>
    </View>
  )
}

const { vw } = ScreenMetrics.SafeArea

const styles = StyleSheet.create({
  shade: { flex: 1, justifyContent: 'center', backgroundColor: 'rgba(0,0,0,0.8)' },
  close: { position: 'absolute', top: ScreenMetrics.statusBarHeight, end: 0, padding: StyleConstants.PADDING_SMALL },
})
