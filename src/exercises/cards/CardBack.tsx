import { type ReactNode, type Ref, useImperativeHandle, useRef } from 'react'
import { StyleSheet, View } from 'react-native'
import { useUserSettings } from '#/core/useUserSettings'
import { StyleConstants } from '#/ui/StyleConstants'
import type { AudioContainerControls } from './AudioContainer'
import type { ExerciseProps } from './ExerciseContract'
import { ReportTab } from './ReportTab'
import { WordMedia } from './WordMedia'
import { WordWithTranslation } from './WordWithTranslation'

export interface CardBackControls {
  /** The word, and then its sentence. */
  playWord(): void
  /** Stops all sounds and forgets the learner's recording. */
  resetAudioContainerState(): void
}

export type CardBackProps = Omit<ExerciseProps, 'ref'> & { ref?: Ref<CardBackControls> }

/** What a solved card shows: the word in full. */
export function CardBack(exercise: CardBackProps) {
  const { word, language, colorPrimary, navigation, logger } = exercise
  return (
    <CardBackFrame {...exercise}>
      <WordWithTranslation {...{ word, language, colorPrimary, navigation, logger }} />
    </CardBackFrame>
  )
}

type FrameProps = CardBackProps & {
  children: ReactNode
  hasMedia?: boolean
}

/** What both backs have beside the word block. */
export function CardBackFrame({ ref, children, hasMedia = true, ...exercise }: FrameProps) {
  const audio = useRef<AudioContainerControls>(null)
  const isReportWanted = useUserSettings().getReportContent()
  useImperativeHandle(ref, () => ({
    playWord: () => audio.current?.playWord(),
    resetAudioContainerState: () => audio.current?.resetState(),
  }))
  return (
    <View style={[styles.back, { paddingBottom: isReportWanted ? 35 : HORIZONTAL_PADDING }]}>
      {children}
      {hasMedia && <WordMedia audioRef={audio} {...exercise} />}
      <ReportTab {...exercise} />
    </View>
  )
}

const { HORIZONTAL_PADDING } = StyleConstants

const styles = StyleSheet.create({
  back: {
    flex: 1,
    alignSelf: 'stretch',
    alignItems: 'center',
    justifyContent: 'center',
    paddingTop: HORIZONTAL_PADDING,
  },
})
