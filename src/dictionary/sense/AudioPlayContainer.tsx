import { useState } from 'react'
import { Animated, StyleSheet } from 'react-native'
import { ERROR_IDS } from '#/core/errorIds'
import type { Logger } from '#/core/Logger'
import { addressOf } from '#/platform/files'
import { t } from '#/texts/texts'
import { Touchable } from '#/ui/buttons/Touchable'
import { Icon } from '#/ui/pictures/Icon'
import { usePlayback } from '#/ui/sound/usePlayback'

interface Props {
  /** The path of the sound's file. */
  source: string
  logger: Logger
  colorPrimary: string
  style?: Animated.WithAnimatedObject<{ transform: { scale: Animated.AnimatedInterpolation<number> }[] }>
}

/** Plays a sound, and stops it. */
export function AudioPlayContainer({ source, logger, colorPrimary, style }: Props) {
  const [playingWord, setPlayingWord] = useState(false)
  const reset = () => setPlayingWord(false)
  const playback = usePlayback(
    logger,
    {
      loading: [ERROR_IDS.AUDIOPLAYCONTAINER_PLAY_WORD_01, ERROR_IDS.AUDIOPLAYCONTAINER_PLAY_WORD_01],
      decoding: [ERROR_IDS.AUDIOPLAYCONTAINER_PLAY_WORD_04, ERROR_IDS.AUDIOPLAYCONTAINER_PLAY_WORD_04],
    },
    reset,
  )

  function play() {
    if (!playingWord)
      return void playback.play([addressOf(source)], { onStart: () => setPlayingWord(true), onEnd: reset })
    playback.stop()
    reset()
  }

  return (
    <Animated.View style={style}>
      <Touchable
        aria-label={t('BUTTON__PLAY')}
        onPress={play}
        style={({ pressed }) => [
          styles.button,
          playingWord && { backgroundColor: colorPrimary, borderColor: colorPrimary },
          pressed && styles.pressed,
        ]}
      >
        <Icon name="volume-up" size={18} color={playingWord ? '#fff' : '#666'} />
      </Touchable>
    </Animated.View>
  )
}

export const PLAY_BUTTON_SIZE = 42

const styles = StyleSheet.create({
  button: {
    width: PLAY_BUTTON_SIZE,
    height: PLAY_BUTTON_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: PLAY_BUTTON_SIZE / 2,
    borderWidth: 2,
    borderColor: '#666',
  },
  pressed: { opacity: 0.6 },
})
