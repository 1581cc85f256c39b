import { StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Button } from '../buttons/Button'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import type { Character } from './AvatarHelper'
import { TrikotComponent } from './TrikotComponent'

interface Props {
  character: Character
  /** Frames the chosen tile. */
  color: string
  isActive: boolean
  onClick: () => void
  index: number
  sponsorId: number
}

/** One jersey to choose, within a `radiogroup`. Three of them and their margins fill a row. */
export function ClickableAvatar({ character, color, isActive, onClick, index, sponsorId }: Props) {
  return (
    <Button
      role="radio"
      aria-label={`${t('TITLE__AVATAR')} ${index + 1}`}
      aria-checked={isActive}
      onPress={onClick}
      containerStyle={styles.frame}
      innerContainerStyle={[styles.face, isActive && styles.activeFace]}
    >
      <TrikotComponent
        character={character}
        size="Large"
        resizeMode="contain"
        userSponsorId={sponsorId}
        style={styles.picture}
      />
      {isActive && <View style={[styles.activeFrame, { borderColor: color }]} />}
    </Button>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_LARGE, PADDING_SMALL } = StyleConstants
const { vw } = ScreenMetrics.SafeArea
/** A hair narrower than a third, so that no rounding starts a new row. */
const SIDE = (100 * vw - 2 * PADDING_LARGE + PADDING_SMALL) / 3 - PADDING_SMALL - 0.1

const styles = StyleSheet.create({
  frame: {
    width: SIDE,
    height: SIDE,
    marginEnd: PADDING_SMALL,
    marginBottom: PADDING_SMALL,
    borderRadius: BORDER_RADIUS_LARGE,
    alignItems: 'center',
    justifyContent: 'center',
  },
  face: {
    flexGrow: 0,
    width: SIDE,
    height: SIDE,
    borderWidth: 2,
    borderRadius: BORDER_RADIUS_LARGE,
    borderColor: COLORS.LIGHT_GREY_2,
    backgroundColor: COLORS.LIGHT_GREY_2,
  },
  activeFace: { backgroundColor: COLORS.WHITE },
  /** Over the picture, which on narrow phones is as wide as the tile. */
  activeFrame: {
    position: 'absolute',
    inset: -2,
    borderWidth: 2,
    borderRadius: BORDER_RADIUS_LARGE,
    pointerEvents: 'none',
  },
  picture: { width: 25 * vw, height: 25 * vw },
})
