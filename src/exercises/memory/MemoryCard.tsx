import { type ReactNode, useEffect, useRef } from 'react'
import { Animated, Image, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { MemoryCardObjectModel } from '#/core/records/MemoryCardObjectModel'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { BoldText } from '#/ui/texts/BoldText'
import { fitWords } from '#/ui/texts/fitWords'
import { untranslated } from '#/ui/untranslated'
import { ImageComponent } from '../cards/ImageComponent'
import { SoundRing, type SoundRingControls } from '../cards/SoundRing'
import { SuccessAnimation } from '../cards/SuccessAnimation'
import { usePop } from '../cards/usePop'
import { SmallTurnableCard } from './SmallTurnableCard'

interface Props {
  card: MemoryCardObjectModel
  /** Where it lies, from 0. */
  position: number
  isFaceUp: boolean
  /** Its pair is found. */
  success: boolean
  /** How long its sound takes, in ms, while it plays. */
  playingFor?: number
  colorPrimary: string
  onPress(): void
}

export function MemoryCard({ card, position, isFaceUp, success, playingFor, colorPrimary, onPress }: Props) {
  const scale = usePop(success)
  const word = card.getWord()
  const type = card.getType()
  const faces: Record<typeof type, () => ReactNode> = {
    image: () => <ImageComponent word={word} style={styles.picture} />,
    audio: () => <SoundFace playingFor={playingFor} color={colorPrimary} />,
    text: () => (
      <BoldText
        text={word.getWord()}
        style={[
          styles.text,
          { fontSize: fitWords(word.getWord(), 24, CARD_SIZE - 12) },
          success && { color: colorPrimary },
        ]}
      />
    ),
  }
  return (
    <Animated.View style={[styles.place, { transform: [{ scale }] }]}>
      <Touchable
        aria-label={!isFaceUp ? `${position + 1}` : type === 'audio' ? t('BUTTON__PLAY') : word.getWord()}
        onPress={onPress}
        style={({ pressed }) => pressed && !isFaceUp && styles.pressed}
      >
        <SmallTurnableCard
          size={CARD_SIZE}
          active={isFaceUp}
          face={
            <View ref={untranslated} style={[styles.side, { borderColor: colorPrimary }]}>
              {faces[type]()}
            </View>
          }
          back={
            <View style={[styles.side, { borderColor: colorPrimary }]}>
              <View style={[StyleSheet.absoluteFill, styles.tint, { backgroundColor: colorPrimary }]} />
              <Image source={AppConfig.APP_LOGO} resizeMode="contain" style={styles.logo} />
            </View>
          }
        />
        {success && <View style={[styles.found, { borderColor: colorPrimary }]} />}
        {success && <SuccessAnimation />}
      </Touchable>
    </Animated.View>
  )
}

function SoundFace({ playingFor, color }: { playingFor?: number; color: string }) {
  const ring = useRef<SoundRingControls>(null)
  useEffect(() => {
    if (playingFor) ring.current?.fill(playingFor)
    else ring.current?.empty()
  }, [playingFor])
  return (
    <>
      <SoundRing ref={ring} size={100} lineWidth={10} color={color} />
      <View style={styles.icon}>
        {playingFor ? (
          <Icon name="pause" size={48} color={color} />
        ) : (
          <Icon name="volume-up" size={48} color={COLORS.DARK_GREY_2} />
        )}
      </View>
    </>
  )
}

const { BORDER_RADIUS_LARGE, COLORS } = StyleConstants
const { vw, vh } = ScreenMetrics.SafeAreaWithHeader

export const CARD_SIZE = Math.min(Math.floor(43 * vw), Math.floor(22 * vh))

const styles = StyleSheet.create({
  place: { marginHorizontal: Math.floor(vw), marginBottom: Math.floor(vh) },
  pressed: { opacity: 0.7 },
  side: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    backgroundColor: COLORS.WHITE,
    borderWidth: 2,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  picture: { width: '100%', height: '100%' },
  tint: { opacity: 0.15 },
  logo: { width: CARD_SIZE / 2, height: CARD_SIZE / 2 },
  text: { lineHeight: 30, textAlign: 'center', color: '#000' },
  icon: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  found: { ...StyleSheet.absoluteFill, borderWidth: 8, borderRadius: BORDER_RADIUS_LARGE, opacity: 0.3 },
})
