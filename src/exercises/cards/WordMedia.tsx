import { type Ref, useEffect, useRef } from 'react'
import { Animated, StyleSheet, View } from 'react-native'
import { NATIVE_DRIVER } from '#/ui/nativeDriver'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { AudioContainer, type AudioContainerControls } from './AudioContainer'
import type { ExerciseProps } from './ExerciseContract'
import { ImageComponent } from './ImageComponent'

type Props = Pick<ExerciseProps, 'word' | 'colorPrimary' | 'hideMicro' | 'logger'> & {
  /** Missing while there are no sound buttons. */
  audioRef: Ref<AudioContainerControls>
}

/** A word's picture as large as the place allows, and over its lower edge the buttons that play the word. */
export function WordMedia({ word, colorPrimary, hideMicro, logger, audioRef }: Props) {
  const scale = useRef(new Animated.Value(0.7)).current
  useEffect(() => {
    Animated.spring(scale, { toValue: 1, speed: 8, bounciness: 10, useNativeDriver: NATIVE_DRIVER }).start()
  }, [scale])
  if (!word.getPicture() && !word.getSoundfile()) return null
  return (
    <View style={styles.place}>
      <Animated.View style={[styles.picture, { transform: [{ scale }] }]}>
        <ImageComponent word={word} borderRadius={BORDER_RADIUS_LARGE} style={styles.image} />
      </Animated.View>
      {!!word.getSoundfile() && (
        <View style={styles.buttons}>
          <AudioContainer
            ref={audioRef}
            word={word}
            audio={word.getSoundfileSentence() ? 'both' : ''}
            colorPrimary={colorPrimary}
            hideMicro={hideMicro}
            logger={logger}
          />
        </View>
      )}
    </View>
  )
}

const { BORDER_RADIUS_LARGE, HORIZONTAL_PADDING, PADDING_SMALL } = StyleConstants
const SIDE = 100 * ScreenMetrics.SafeAreaWithHeader.vw - 4 * HORIZONTAL_PADDING

const styles = StyleSheet.create({
  place: {
    flexShrink: 1,
    flexGrow: 1,
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
    paddingTop: PADDING_SMALL,
  },
  picture: { flexShrink: 1, width: SIDE, height: SIDE, alignItems: 'center' },
  // The row of buttons has more room around it than it needs here.
  buttons: { marginTop: -12, marginBottom: -16 },
  image: { height: '100%', aspectRatio: 1 },
})
