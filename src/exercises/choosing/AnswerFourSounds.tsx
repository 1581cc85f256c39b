import { useRef, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { ERROR_IDS } from '#/core/errorIds'
import type { Logger } from '#/core/Logger'
import type { WordModel } from '#/core/records/WordModel'
import { Button } from '#/ui/buttons/Button'
import { Icon } from '#/ui/pictures/Icon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import type { PlaybackReports } from '#/ui/sound/Playback'
import { usePlayback } from '#/ui/sound/usePlayback'
import { SoundRing, type SoundRingControls } from '../cards/SoundRing'
import { soundsOf } from '../cards/wordFiles'

interface Props {
  words: readonly WordModel[]
  /** The place of the chosen one, or -1. */
  lockedAnswer: number
  /** A touch plays an option and chooses it. */
  lockAnswer(place: number): void
  /** The ids of those that can't be chosen any more. */
  alreadyWrong: readonly number[]
  colorPrimary: string
  logger: Logger
}

const reports: PlaybackReports = {
  loading: [ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_01, ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_01],
  decoding: [ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_05, ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_02],
  left: [ERROR_IDS.AUDIOCONTAINER_PLAY_WORD_03, 'playback stopped before sentence was played'],
}

/** Sounds to choose from, in rows of two. */
export function AnswerFourSounds({ words, lockedAnswer, lockAnswer, alreadyWrong, colorPrimary, logger }: Props) {
  const [playingWord, setPlayingWord] = useState(-1)
  const rings = useRef<(SoundRingControls | null)[]>([])
  const playback = usePlayback(logger, reports, reset)

  function reset() {
    setPlayingWord(-1)
    for (const ring of rings.current) ring?.empty()
  }

  function playAndLockAnswer(place: number) {
    lockAnswer(place)
    playback.stop()
    reset()
    if (place === playingWord) return
    setPlayingWord(place)
    void playback.play(soundsOf(words[place], 'both'), {
      onStart: (duration) => rings.current[place]?.fill(duration),
      onEnd: reset,
    })
  }

  return (
    <View style={styles.grid}>
      {words.map((word, place) => {
        const isWrong = alreadyWrong.includes(word.getId())
        const isPlaying = place === playingWord
        return (
          <View
            key={word.getId()}
            style={[styles.option, place === lockedAnswer && { borderColor: colorPrimary }, isWrong && styles.wrong]}
          >
            <Button
              aria-label={`${place + 1}`}
              aria-selected={place === lockedAnswer}
              disabled={isWrong}
              onPress={() => playAndLockAnswer(place)}
              containerStyle={styles.fill}
            >
              <View style={styles.ring}>
                <SoundRing
                  ref={(ring) => {
                    rings.current[place] = ring
                  }}
                  size={RING}
                  lineWidth={10}
                  color={colorPrimary}
                />
              </View>
              <Icon
                name={isPlaying ? 'pause' : 'volume-up'}
                size={FONT_SIZES_REDESIGN.HEADLINE_LARGE}
                color={isPlaying ? colorPrimary : COLORS.DARK_GREY_2}
              />
            </Button>
          </View>
        )
      })}
    </View>
  )
}

const { vw, vh } = ScreenMetrics.SafeAreaWithHeader
const { BORDER_RADIUS_LARGE, COLORS, FONT_SIZES_REDESIGN, HORIZONTAL_PADDING, PADDING_MEDIUM, PADDING_SMALL } =
  StyleConstants
const HEIGHT = 16 * vh
const RING = Math.min(80, HEIGHT - 2 * PADDING_SMALL)

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', padding: PADDING_MEDIUM - PADDING_SMALL },
  option: {
    width: 50 * vw - 3 * HORIZONTAL_PADDING,
    height: HEIGHT,
    margin: PADDING_SMALL,
    borderWidth: 1,
    borderBottomWidth: 3,
    borderColor: COLORS.LIGHT_GREY_2,
    borderRadius: BORDER_RADIUS_LARGE,
  },
  wrong: { borderColor: COLORS.WHITE, backgroundColor: COLORS.LIGHT_GREY_2, opacity: 0.5 },
  fill: { flexGrow: 1 },
  ring: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
})
