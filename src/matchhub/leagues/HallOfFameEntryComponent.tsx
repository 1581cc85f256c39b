import { Image, StyleSheet, View } from 'react-native'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ProfilePicture } from '#/ui/people/ProfilePicture'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { FixedText, NATURAL_ALIGN } from '#/ui/texts/FixedText'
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
  const store = useStore()
  const { firebaseId, name, character, score } = player
  const trophy = TROPHIES[playerPosition - 1]
  return (
    <View style={styles.row}>
      <View style={styles.end}>
        <ProfilePicture size={PICTURE} store={store} firebaseUserId={firebaseId} character={character} />
      </View>
      <View style={styles.middle}>
        <HeadingSmall numberOfLines={1} text={name} style={styles.name} />
        <FixedText>
          <BoldText text={`${playerPosition}. `} />
          <RegularText text={`${t('GLOBAL__PLACE')}  `} />
          <BoldText text={`${ScoreFormatHelper.getFormatedScoreText(score)} `} />
          <RegularText text={t('CHALLENGE_MATCHES__POINTS')} />
        </FixedText>
      </View>
      <View style={[styles.end, styles.trophy]}>
        {trophy && <Image alt="" source={trophy} resizeMode="contain" style={styles.trophyPicture} />}
      </View>
    </View>
  )
}

const { COLORS, HORIZONTAL_PADDING, HORIZONTAL_PADDING_BORDER } = StyleConstants
const PICTURE = 60

const styles = StyleSheet.create({
  row: {
    height: ROW_HEIGHT,
    flexDirection: 'row',
    paddingHorizontal: HORIZONTAL_PADDING_BORDER,
    paddingVertical: HORIZONTAL_PADDING,
    backgroundColor: COLORS.WHITE,
  },
  end: { flex: 2, minWidth: PICTURE },
  middle: { flex: 5, justifyContent: 'space-between', paddingStart: 8 },
  name: { marginVertical: 0, textAlign: NATURAL_ALIGN, color: COLORS.DARK_GREY_3 },
  trophy: { alignItems: 'flex-end' },
  trophyPicture: { width: PICTURE, height: PICTURE },
})
