import { Image, Pressable, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { useStore } from '#/core/useStore'
import { openLink } from '#/platform/links'
import { t } from '#/texts/texts'
import { Modal } from '#/ui/layout/Modal'
import { useDialog } from '#/ui/popups/useDialog'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'

interface Props {
  colorPrimary: string
  switchApp: () => void
  close: () => void
}

const { FORK, FORKS, FORK_NAMES, FORK_NAME } = AppConfig

const [otherName, otherLogo] =
  FORK === FORKS.QUORVO
    ? [FORK_NAMES.BUSINESS, require('../../assets/img/logo-feldor.png')]
    : [FORK_NAMES.QUORVO, require('../../assets/img/logo-quorvo.png')]

/** Says that the account belongs to the other edition, with a link to it. */
export function WrongEditionOverlay({ colorPrimary, switchApp, close }: Props) {
  const dialog = useDialog(close)
  return (
    <View ref={dialog} role="dialog" aria-modal accessibilityViewIsModal style={styles.backdrop}>
      <View style={styles.card}>
        <Heading center text={t('ALERT_LOGIN__ERROR_COMPANY_SET_TITLE_VAR', { forkName: otherName })} />
        <RegularText
          center
          text={t('ALERT_LOGIN__ERROR_COMPANY_SET_MESSAGE_VAR_WITH_OTHER', {
            forkName: otherName,
            otherFork: FORK_NAME,
          })}
        />
        <Pressable
          role="link"
          onPress={switchApp}
          style={({ pressed }) => [styles.tile, pressed && { backgroundColor: COLORS.LIGHT_GREY_2 }]}
        >
          <Image source={otherLogo} resizeMode="contain" style={styles.logo} />
          <FixedText style={styles.name}>{otherName}</FixedText>
        </Pressable>
      </View>
      <Pressable
        role="button"
        onPress={close}
        style={({ pressed }) => [styles.close, { backgroundColor: colorPrimary }, pressed && { opacity: 0.8 }]}
      >
        <FixedText style={styles.closeText}>{t('BUTTON_BADGES__CLOSE')}</FixedText>
      </Pressable>
    </View>
  )
}

/** The same after a link for the other edition, on any screen. */
export function WrongEditionPopup() {
  const store = useStore()
  const close = () => {
    store.hasOtherEditionsLink = false
  }
  const switchApp = () => {
    close()
    void openLink(AppConfig.OTHER_EDITION_LINK)
  }
  return (
    <Modal transparent onRequestClose={close}>
      <WrongEditionOverlay colorPrimary={store.colorPrimary} switchApp={switchApp} close={close} />
    </Modal>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_LARGE, PADDING_MEDIUM } =
  StyleConstants
const { vh, vw } = ScreenMetrics.SafeArea

const styles = StyleSheet.create({
  backdrop: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.85)',
  },
  card: {
    width: 90 * vw,
    alignItems: 'center',
    padding: PADDING_MEDIUM,
    paddingBottom: PADDING_LARGE,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  tile: {
    width: 80 * vw,
    height: 20 * vw,
    marginTop: PADDING_LARGE,
    flexDirection: 'row',
    alignItems: 'center',
    overflow: 'hidden',
    borderRadius: BORDER_RADIUS_LARGE,
    borderWidth: 1,
    borderColor: COLORS.GRAY_200,
  },
  logo: { width: 20 * vw, height: 20 * vw },
  name: {
    flex: 1,
    paddingHorizontal: PADDING_MEDIUM,
    fontFamily: FONT_FAMILIES_REDESIGN.HEADLINE_SMALL,
    fontSize: FONT_SIZES_REDESIGN.HEADLINE_SMALL,
  },
  close: {
    width: 90 * vw,
    height: 8 * vh,
    marginTop: PADDING_MEDIUM,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BORDER_RADIUS_LARGE,
  },
  closeText: {
    color: COLORS.WHITE,
    fontFamily: FONT_FAMILIES_REDESIGN.BUTTON,
    fontSize: FONT_SIZES_REDESIGN.BUTTON,
  },
})
