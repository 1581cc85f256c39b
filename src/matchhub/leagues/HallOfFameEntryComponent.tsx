import { Image, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { ProfilePicture } from '#/ui/people/ProfilePicture'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { FixedText, NATURAL_ALIGN } from '#/ui/texts/FixedText'
import { fitText, sized } from '#/ui/texts/fitWords'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { RegularText } from '#/ui/texts/RegularText'
import type { Winner } from './hallOfFame'
import { ROW_HEIGHT } from './playersTable'
import { ScoreFormatHelper } from './ScoreFormatHelper'

const TROPHIES = [
  require('../../../assets/img/challengeLeague/goldtrophy.png'),
  require('../../../assets/img/challengeLeague/silvertrophy.png'),
  require('../../../assets/img/challengeLeague/bronzetrophy.png'),
]

/** One of the three best players of a month. */
export function HallOfFameEntryComponent({ player, playerPosition }: { player: Winner; playerPosition: number }) {
  const { firebaseId, name, character, score } = player
  const trophy = TROPHIES[playerPosition - 1]
  return (
    <View style={styles.row}>
      <View style={styles.end}>
        <ProfilePicture size={PICTURE} firebaseUserId={firebaseId} character={character} />
      </View>
      <View style={styles.middle}>
        <HeadingSmall
          numberOfLines={3}
          text={name}
          style={[styles.name, sized(fitText(name, FONT_SIZES_REDESIGN.HEADLINE_SMALL, NAME_BOX))]}
        />
        <FixedText>
          <BoldText text={`${playerPosition}. `} style={styles.figures} />
          <RegularText text={`${t('GLOBAL__PLACE')}  `} style={styles.figures} />
          <BoldText text={`${ScoreFormatHelper.getFormatedScoreText(score)} `} style={styles.figures} />
          <RegularText text={t('CHALLENGE_MATCHES__POINTS')} style={styles.figures} />
        </FixedText>
      </View>
      <View style={[styles.end, styles.trophy]}>
        {trophy && <Image source={trophy} resizeMode="contain" style={styles.trophyPicture} />}
      </View>
    </View>
  )
}

const { COLORS, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING, HORIZONTAL_PADDING_BORDER, IS_SMALL_SCREEN, WINDOW_WIDTH } =
  StyleConstants
const PICTURE = 60
const SIDE = IS_SMALL_SCREEN ? HORIZONTAL_PADDING : HORIZONTAL_PADDING_BORDER
/** Between the pictures, and above the line with the points. */
const NAME_BOX = { width: ((WINDOW_WIDTH - 2 * SIDE) * 5) / 9 - 8, height: ROW_HEIGHT - 2 * HORIZONTAL_PADDING - 22 }

const styles = StyleSheet.create({
  row: {
    height: ROW_HEIGHT,
    flexDirection: 'row',
    paddingHorizontal: SIDE,
    paddingVertical: HORIZONTAL_PADDING,
    backgroundColor: COLORS.WHITE,
  },
  end: { flex: 2, minWidth: PICTURE },
  middle: { flex: 5, justifyContent: 'space-between', paddingStart: 8 },
  name: { marginVertical: 0, textAlign: NATURAL_ALIGN, color: COLORS.DARK_GREY_3 },
  figures: { fontSize: IS_SMALL_SCREEN ? 14 : FONT_SIZES_REDESIGN.TEXT_IMPORTANT },
  trophy: { alignItems: 'flex-end' },
  trophyPicture: { width: PICTURE, height: PICTURE },
})
