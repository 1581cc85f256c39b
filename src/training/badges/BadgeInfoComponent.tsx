import { Image, Pressable, StyleSheet, View } from 'react-native'
import { Progress } from '#/ui/progress/Progress'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { BadgeImages, renderRankName } from './badgeRanks'

interface Props {
  currRank: number
  gainedPointsLevel: number
  levelLength: number
  colorPrimary: string
  textColor?: string
  pointsColor?: string
  backgroundColor?: string
  progressBarBackgroundColor?: string
  opacity?: number
  onBadgeClicked?: () => void
}

/** One badge with its name, and how far the learner is in it. */
export function BadgeInfoComponent({
  currRank,
  gainedPointsLevel,
  levelLength,
  colorPrimary,
  textColor = '#000',
  pointsColor = '#000',
  backgroundColor = '#fff',
  progressBarBackgroundColor = COLORS.LIGHT_GREY_3,
  opacity = 1,
  onBadgeClicked,
}: Props) {
  const points = `${gainedPointsLevel}/${levelLength}`
  return (
    <View style={[styles.row, { backgroundColor }]}>
      <Pressable
        role={onBadgeClicked ? 'button' : 'img'}
        aria-label={renderRankName(currRank)}
        disabled={!onBadgeClicked}
        onPress={onBadgeClicked}
      >
        <Image source={BadgeImages[currRank]} resizeMode="contain" style={[styles.badge, { opacity }]} />
      </Pressable>
      <View style={styles.column}>
        <FixedText style={[styles.name, { color: textColor }]}>{renderRankName(currRank)}</FixedText>
        <View style={styles.points}>
          <Image
            source={require('../../../assets/img/category_stars.png')}
            resizeMode="contain"
            style={[styles.star, { opacity }]}
          />
          <FixedText style={[styles.count, { color: pointsColor }]}>{points}</FixedText>
        </View>
        <Progress
          width={BAR_WIDTH}
          height={8}
          max={levelLength}
          progress1={gainedPointsLevel}
          progress2={gainedPointsLevel}
          colorPrimary={colorPrimary}
          backgroundColor={progressBarBackgroundColor}
          roundEdge
        />
      </View>
    </View>
  )
}

const { COLORS, FONT_FAMILIES, FONT_SIZES, HORIZONTAL_PADDING, WINDOW_WIDTH } = StyleConstants
const BAR_WIDTH = 0.8 * WINDOW_WIDTH - 4 * HORIZONTAL_PADDING

const styles = StyleSheet.create({
  row: { height: 104, flexDirection: 'row', alignItems: 'center', paddingHorizontal: HORIZONTAL_PADDING },
  badge: { width: 72, height: 72 },
  column: { flex: 1, marginStart: HORIZONTAL_PADDING },
  name: { fontFamily: FONT_FAMILIES.TITLE, fontSize: FONT_SIZES.LARGE },
  points: { flexDirection: 'row', alignItems: 'center', marginVertical: 2 },
  star: { width: 25, height: 25, marginEnd: 4 },
  count: { fontFamily: FONT_FAMILIES.NORMAL },
})
