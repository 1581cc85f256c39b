import { type ReactNode, useEffect, useRef, useState } from 'react'
import {
  ActivityIndicator,
  Image,
  type ImageSourcePropType,
  Platform,
  Pressable,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Film } from '#/ui/film/Film'
import { Icon } from '#/ui/pictures/Icon'
import type { IconName } from '#/ui/pictures/icons'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'
import { SeekBar } from './SeekBar'
import type { Player } from './useMedia'

interface Props {
  player: Player
  loadingText?: string
  /** It stays over a sound; a film takes its place. */
  poster?: ImageSourcePropType
  isSound?: boolean
  /** How long the controls stay while it plays, in ms. */
  fadeOutAfter?: number
  isFullscreen?: boolean
  onFullscreen?: () => void
  /** Over the picture, beside the sound's button. */
  tools?: ReactNode
  style?: StyleProp<ViewStyle>
}

/** Whether the keyboard focus is in `view`. A click or a touch leaves an invisible focus, too. */
const hasKeyboard = (view: View | null) =>
  Platform.OS === 'web' && !!(view as unknown as Element | null)?.querySelector(':focus-visible')

/** A film or a sound with its controls, in the box that `style` gives it. */
export function MediaPlayer({ player, loadingText, poster, isSound, fadeOutAfter = 4000, style, ...others }: Props) {
  const { source, failure, state, position, hasSound } = player
  const { tools, isFullscreen, onFullscreen } = others
  const [isShown, setIsShown] = useState(true)
  const isPlaying = state === 'playing'
  const controls = useRef<View>(null)

  useEffect(() => {
    if (!isShown || !isPlaying || player.isLoading || player.isHeld) return
    const timer = setInterval(() => setIsShown(hasKeyboard(controls.current)), fadeOutAfter)
    return () => clearInterval(timer)
  }, [isShown, isPlaying, player.isLoading, player.isHeld, fadeOutAfter])

  if (failure || !source)
    return (
      <View style={[styles.waiting, style]}>
        {failure ? (
          <PlayButton state="paused" onPress={player.play} />
        ) : (
          <ActivityIndicator size="large" color={COLORS.LIGHT_GREY_3} />
        )}
        <FixedText style={styles.message}>{failure ? t(failure) : loadingText}</FixedText>
      </View>
    )
  const controlsShow = isShown || !isPlaying
  return (
    <View style={[styles.frame, style]}>
      <Film
        {...player.film}
        uri={source.uri}
        isStream={source.isStream}
        paused={!isPlaying}
        volume={hasSound ? 1 : 0}
      />
      {!!poster && (isSound || (position === 0 && !isPlaying)) && (
        <Image source={poster} resizeMode="cover" style={[StyleSheet.absoluteFill, styles.poster]} />
      )}
      <Pressable aria-hidden tabIndex={-1} style={StyleSheet.absoluteFill} onPress={() => setIsShown(!controlsShow)} />
      <View
        ref={controls}
        onFocus={() => setIsShown(true)}
        // The focus may have stayed while they faded.
        {...{ onKeyDown: () => setIsShown(true) }}
        style={[StyleSheet.absoluteFill, styles.controls, !controlsShow && styles.faded]}
      >
        <View style={styles.bar}>
          <View style={styles.tools}>{tools}</View>
          <MediaButton
            icon={hasSound ? 'ios-volume-high' : 'ios-volume-mute'}
            label={t('TITLE__AUDIO')}
            isOn={hasSound}
            onPress={player.toggleSound}
          />
        </View>
        {player.isLoading ? (
          <ActivityIndicator size="large" color={COLORS.WHITE} />
        ) : (
          <PlayButton state={state} onPress={isPlaying ? player.pause : player.play} />
        )}
        <View style={styles.bar}>
          <SeekBar position={position} duration={player.duration} onSeeking={player.dragged} onSeek={player.seek} />
          {onFullscreen && (
            <MediaButton
              icon={isFullscreen ? 'contract' : 'expand'}
              label={t('TITLE__VIDEO')}
              isOn={isFullscreen}
              onPress={onFullscreen}
            />
          )}
        </View>
      </View>
    </View>
  )
}

const PLAY_ICONS = { playing: 'pause', paused: 'play', ended: 'md-refresh-circle' } as const

const PlayButton = ({ state, onPress }: Pick<Player, 'state'> & { onPress: () => void }) => (
  <Pressable
    role="button"
    aria-label={t('BUTTON__PLAY')}
    aria-pressed={state === 'playing'}
    onPress={onPress}
    onAccessibilityTap={onPress}
    style={styles.play}
  >
    <Icon name={PLAY_ICONS[state]} size={32} color={COLORS.WHITE} />
  </Pressable>
)

interface ButtonProps {
  icon: IconName
  label: string
  isOn?: boolean
  onPress: () => void
}

/** An iPhone's screen reader presses by a touch, which misses a faded button: `onAccessibilityTap` still hears of it. */
export function MediaButton({ icon, label, isOn, onPress }: ButtonProps) {
  return (
    <Touchable
      aria-label={label}
      aria-selected={isOn}
      onPress={onPress}
      onAccessibilityTap={onPress}
      style={styles.button}
    >
      <Icon name={icon} size={24} color={COLORS.DARK_GREY_3} />
    </Touchable>
  )
}

const { COLORS, FONT_FAMILIES, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  frame: { overflow: 'hidden', backgroundColor: '#000' },
  // Otherwise, a packaged picture keeps its own size.
  poster: { width: '100%', height: '100%' },
  waiting: { alignItems: 'center', justifyContent: 'center', padding: PADDING_MEDIUM },
  message: {
    marginTop: PADDING_SMALL,
    textAlign: 'center',
    fontFamily: FONT_FAMILIES.NORMAL,
    color: COLORS.DARK_GREY_1,
  },
  controls: {
    justifyContent: 'space-between',
    alignItems: 'center',
    padding: PADDING_SMALL,
    backgroundColor: 'rgba(0,0,0,0.3)',
    pointerEvents: 'box-none',
  },
  // Phones hide what can't be seen at all from screen readers, too.
  faded: { opacity: Platform.OS === 'web' ? 0 : 0.02, pointerEvents: 'none' },
  bar: { alignSelf: 'stretch', flexDirection: 'row', alignItems: 'center', pointerEvents: 'box-none' },
  tools: { flex: 1, flexDirection: 'row', alignItems: 'flex-start', pointerEvents: 'box-none' },
  play: {
    width: 64,
    height: 64,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 32,
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  button: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: StyleConstants.BORDER_RADIUS_SMALL,
    backgroundColor: 'rgba(255,255,255,0.6)',
  },
})
