import { Image, Pressable, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { t } from '#/texts/texts'
import { Button } from '../buttons/Button'
import { Icon } from '../pictures/Icon'
import { ProgressBar } from '../progress/ProgressBar'
import { ScreenMetrics } from '../ScreenMetrics'
import { StyleConstants } from '../StyleConstants'
import { FixedText } from '../texts/FixedText'
import { fitText, sized } from '../texts/fitWords'
import { CourseImage, type CoursePicture } from './CourseImage'
import { COURSE_LIST_WIDTH } from './courseListWidth'

interface Props extends Partial<ScreenProps> {
  image: CoursePicture
  title: string
  /** Points gained, and points in all. */
  progress: number
  maxProgress: number
  color: string
  /** Makes the card a button. */
  onClick?: () => void
  isActive?: boolean
  showDeleteIcon?: boolean
  onDelete?: () => void
}

/** A course with its picture and the points gained in it. */
export function CourseInformationDetailed(props: Props) {
  const { image, title, progress, maxProgress, color, onClick, isActive, showDeleteIcon, onDelete } = props
  const { navigation, route } = props

  const content = (
    <>
      <View style={styles.pictureBox}>
        <CourseImage imageSrc={image} style={styles.picture} {...(onClick && { navigation, route })} />
      </View>
      <View style={styles.information}>
        <View style={[styles.titleBox, showDeleteIcon && styles.besideDelete]}>
          <FixedText
            numberOfLines={3}
            ellipsizeMode="tail"
            style={[styles.title, sized(fitText(title, FONT_SIZES_REDESIGN.TEXT_IMPORTANT, TITLE))]}
          >
            {title}
          </FixedText>
        </View>
        <View style={styles.points}>
          <View style={styles.starsLine}>
            <Image source={require('../../../assets/img/category_stars.png')} style={styles.stars} />
            <FixedText style={styles.count}>{[progress, maxProgress].join('/')}</FixedText>
          </View>
          <View style={styles.bar}>
            <ProgressBar fill={progress / maxProgress} color={color} />
          </View>
        </View>
      </View>
    </>
  )

  return (
    <View style={styles.holder}>
      {onClick ? (
        <Button
          aria-selected={isActive}
          onPress={onClick}
          containerStyle={styles.buttonFrame}
          innerContainerStyle={[styles.frame, styles.buttonFace, isActive && styles.activeFace]}
        >
          {content}
          {isActive && <View style={[styles.activeFrame, { borderColor: color }]} />}
        </Button>
      ) : (
        <View style={[styles.frame, styles.plainFrame]}>{content}</View>
      )}
      {showDeleteIcon && (
        <Pressable
          role="button"
          aria-label={`${t('GLOBAL__DELETE')}: ${title}`}
          hitSlop={10}
          onPress={onDelete}
          style={[styles.delete, typeof image === 'string' && styles.besideFlag]}
        >
          <Icon name="md-trash" size={20} color="#ff0000" />
        </Pressable>
      )}
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING } = StyleConstants
/** Between the title and the card's end. On a small phone, long words need the room. */
const BESIDE_TITLE = 100 * ScreenMetrics.AllArea.vw < 360 ? 4 : HORIZONTAL_PADDING
/** The title's room beside the picture, in the narrowest of its lists. */
const TITLE = { width: COURSE_LIST_WIDTH - 3 * HORIZONTAL_PADDING - BESIDE_TITLE - 132, height: 60 }

const styles = StyleSheet.create({
  holder: { alignSelf: 'stretch' },
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-start',
    borderColor: COLORS.LIGHT_GREY_2,
    borderWidth: 1,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.WHITE,
  },
  plainFrame: { alignSelf: 'stretch', height: 132 },
  buttonFrame: { height: 134 },
  buttonFace: { borderBottomWidth: 3 },
  activeFace: { borderColor: 'transparent' },
  activeFrame: {
    position: 'absolute',
    top: -1,
    start: -1,
    end: -1,
    bottom: -3,
    borderWidth: 2,
    borderRadius: BORDER_RADIUS_LARGE,
    pointerEvents: 'none',
  },
  pictureBox: { height: 130, justifyContent: 'center' },
  picture: {
    width: 130,
    height: 130,
    overflow: 'hidden',
    borderTopStartRadius: BORDER_RADIUS_LARGE,
    borderBottomStartRadius: BORDER_RADIUS_LARGE,
  },
  information: { flex: 1, alignSelf: 'stretch' },
  titleBox: { height: 74, justifyContent: 'center', paddingStart: HORIZONTAL_PADDING, paddingEnd: BESIDE_TITLE },
  besideDelete: { paddingEnd: 10 },
  title: {
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT_IMPORTANT,
    color: COLORS.DARK_GREY_3,
  },
  points: { position: 'absolute', start: 0, end: 0, bottom: 0, height: 60, paddingHorizontal: HORIZONTAL_PADDING },
  starsLine: { flexDirection: 'row', alignItems: 'center', marginBottom: 6 },
  stars: { width: 25, height: 20, marginEnd: 4 },
  count: {
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.SMALL,
    color: COLORS.DARK_GREY_2,
  },
  bar: { height: 20 },
  delete: {
    position: 'absolute',
    top: 6,
    start: 6,
    width: 25,
    height: 25,
    borderRadius: 13,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.8)',
  },
  besideFlag: { start: 131 - 5 - 25 },
})
