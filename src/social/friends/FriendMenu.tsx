import { StyleSheet } from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { PopupCard } from '#/ui/popups/PopupCard'
import { usePopupMotion } from '#/ui/popups/usePopupMotion'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'

/** What else can be done about a friend. */
export function FriendMenu({ onUnfriend, onClose }: { onUnfriend: () => void; onClose: () => void }) {
  const motion = usePopupMotion('fadeInUpBig')
  const close = (whenGone = onClose) => motion.leave({ effect: 'fadeOutDownBig', layerDelay: 200 }, whenGone)
  const unfriend = () =>
    close(() => {
      onClose()
      onUnfriend()
    })
  return (
    <PopupCard atBottom motion={motion} look={look} picture={noPicture} onOutside={() => close()}>
      <Touchable onPress={unfriend} style={({ pressed }) => [styles.row, pressed && { opacity: 0.7 }]}>
        <Icon name="md-people" size={28} color={COLORS.DARK_GREY_2} />
        <RegularText text={t('POPUP_TITLE_REMOVE_FRIEND')} />
      </Touchable>
    </PopupCard>
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_MEDIUM } = StyleConstants

const noPicture = { box: {}, picture: {} }
const look = {
  card: { width: '100%' as const, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { paddingBottom: PADDING_MEDIUM + ScreenMetrics.paddingBottomHeight },
  header: {},
  animation: {},
  preText: {},
  infoText: {},
  infoTextComponent: {},
  component: {},
  feedback: {},
}
const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: PADDING_MEDIUM,
    paddingTop: PADDING_MEDIUM,
    paddingHorizontal: HORIZONTAL_PADDING,
  },
})
