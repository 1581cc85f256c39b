import { useState } from 'react'
import { Animated, Platform, Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ButtonSecondary } from '#/ui/buttons/ButtonSecondary'
import { Icon } from '#/ui/pictures/Icon'
import { PressShield } from '#/ui/popups/PressShield'
import { popupRoute } from '#/ui/popups/popupRoute'
import { useDialog } from '#/ui/popups/useDialog'
import { usePopupMotion } from '#/ui/popups/usePopupMotion'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'

const ROWS = ['first', 'second', 'third', 'fourth'] as const
type Row = (typeof ROWS)[number]

/** 0 to 5 stars for each row; -1 for one that isn't asked. */
export type SurveyValues = Record<`${Row}SliderValue`, number>

export interface QualitySurveyProps extends Partial<Record<`${Row}RatingHeader`, string>> {
  header: string
  infoText?: string
  firstRatingHeader: string
  submitButtonText: string
  /** The card stays until it has ended. */
  submitButtonAction: (values: SurveyValues) => Promise<unknown>
  /** Without it, the user has to answer. */
  secondaryButtonText?: string
  /** Shows the x button. */
  xClose?: () => void
  closePopUp: () => void
}

/** Asks for one to five stars in up to four matters. */
export function QualitySurvey(props: QualitySurveyProps) {
  const { closePopUp } = props
  const [stars, setStars] = useState<Record<Row, number>>({ first: 0, second: 0, third: 0, fourth: 0 })
  const [isSending, setIsSending] = useState(false)
  const motion = usePopupMotion('bounceInDown')
  const close = () => motion.leave({ effect: 'fadeOutUpBig', layerDelay: 200 }, closePopUp)
  const dialog = useDialog(props.secondaryButtonText ? () => motion.isNoticed && close() : undefined)

  async function submit() {
    setIsSending(true)
    const starsOf = (row: Row) => (props[`${row}RatingHeader`] ? stars[row] : -1)
    const values = Object.fromEntries(ROWS.map((row) => [`${row}SliderValue`, starsOf(row)])) as SurveyValues
    try {
      await props.submitButtonAction(values)
      close()
    } finally {
      setIsSending(false)
    }
  }
  const isRated = Object.values(stars).some((count) => count > 0)
  return (
    <View ref={dialog} role="dialog" aria-modal aria-label={props.header} style={styles.screen}>
      <Animated.View style={[StyleSheet.absoluteFill, styles.layer, motion.layerStyle]} />
      <Animated.View style={[styles.card, motion.cardStyle]}>
        <ScrollView contentContainerStyle={styles.content}>
          <Heading center text={props.header} style={IS_LOW && styles.lowHeading} />
          {!!props.infoText && <RegularText center text={props.infoText} style={{ color: COLORS.DARK_GREY_2 }} />}
          {ROWS.map((row) => {
            const title = props[`${row}RatingHeader`]
            if (!title) return null
            return (
              <View key={row} role="radiogroup" aria-label={title} style={styles.row}>
                <BoldText text={title} />
                <View style={styles.stars}>
                  {[1, 2, 3, 4, 5].map((count) => (
                    <Pressable
                      key={count}
                      role="radio"
                      aria-label={String(count)}
                      aria-checked={stars[row] === count}
                      onPress={() => setStars({ ...stars, [row]: count })}
                    >
                      <Icon name="md-star" size={STAR} color={count <= stars[row] ? '#fad900' : COLORS.LIGHT_GREY_3} />
                    </Pressable>
                  ))}
                </View>
              </View>
            )
          })}
        </ScrollView>
        <View style={styles.buttons}>
          <ButtonPrimary
            text={props.submitButtonText}
            disabled={!isRated || isSending}
            buttonPressed={() => void submit()}
          />
          {!!props.secondaryButtonText && <ButtonSecondary text={props.secondaryButtonText} buttonPressed={close} />}
        </View>
        {props.xClose && (
          <Pressable role="button" aria-label={t('BUTTON_BADGES__CLOSE')} onPress={props.xClose} style={styles.x}>
            <Icon name="ios-close" size={30} color={COLORS.DARK_GREY_2} />
          </Pressable>
        )}
      </Animated.View>
      <PressShield {...motion} />
    </View>
  )
}

export const NavigateableSurveyPopup = popupRoute(QualitySurvey)

const {
  COLORS,
  BORDER_RADIUS_LARGE,
  FONT_SIZES_REDESIGN,
  IS_SMALL_SCREEN,
  PADDING_LARGE,
  PADDING_MEDIUM,
  PADDING_SMALL,
} = StyleConstants
/** All questions have to be in sight: nothing shows that they can be scrolled. */
const IS_LOW = ScreenMetrics.SafeArea.vh < 7
const STAR = Platform.select({ ios: IS_SMALL_SCREEN ? 25 : 40, default: IS_LOW ? 30 : 36 })
const [GAP, PADDING] = IS_LOW ? [PADDING_SMALL, PADDING_MEDIUM] : [PADDING_MEDIUM, PADDING_LARGE]

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'center' },
  layer: { backgroundColor: 'rgba(0,0,0,0.8)' },
  card: {
    maxHeight: '94%',
    margin: PADDING_MEDIUM,
    borderRadius: BORDER_RADIUS_LARGE,
    backgroundColor: COLORS.LIGHT_GREY_1,
  },
  content: { gap: GAP, padding: PADDING, paddingBottom: PADDING_MEDIUM },
  lowHeading: { fontSize: FONT_SIZES_REDESIGN.HEADLINE_SMALL, marginVertical: 0 },
  /** In view also when long texts make the questions scroll. */
  buttons: { gap: GAP, paddingHorizontal: PADDING, paddingBottom: PADDING },
  x: { position: 'absolute', top: 4, end: 4, width: 30, height: 30, alignItems: 'center', justifyContent: 'center' },
  row: { alignItems: 'center', gap: 4 },
  stars: { flexDirection: 'row', justifyContent: 'center', gap: 4 },
})
