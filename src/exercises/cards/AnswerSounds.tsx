import { type Ref, useImperativeHandle, useRef } from 'react'
import { useStore } from '#/core/useStore'
import { AudioComponent, type AudioComponentControls } from './AudioComponent'

const soundfiles = {
  right: 'right_answer_4_correct_1.mp3',
  rightAgain: 'right_answer_4_correct_2.mp3',
  wrong: 'wrong_answer2.mp3',
  finished: 'bonus.mp3',
} as const
type SoundName = keyof typeof soundfiles

export type AnswerSoundsControls = Record<'right' | 'wrong' | 'missed' | 'finished', () => void>

/** What learners hear when they have answered, and at the end of a round. */
export function AnswerSounds({ ref }: { ref: Ref<AnswerSoundsControls> }) {
  const store = useStore()
  const sounds = useRef<Partial<Record<SoundName, AudioComponentControls | null>>>({})
  const rightInARow = useRef(0)

  function play(name: SoundName) {
    if (store.backgroundAudio && !store.silentMode) sounds.current[name]?.play(false, 0.2)
  }
  useImperativeHandle(ref, () => ({
    right: () => play(rightInARow.current++ ? 'rightAgain' : 'right'),
    wrong() {
      rightInARow.current = 0
      play('wrong')
    },
    /** A wrong answer that makes no sound. */
    missed() {
      rightInARow.current = 0
    },
    finished: () => play('finished'),
  }))
  return (Object.keys(soundfiles) as SoundName[]).map((name) => (
    <AudioComponent
      key={name}
      ref={(controls) => {
        sounds.current[name] = controls
      }}
      soundfile={soundfiles[name]}
      logger={store.logger}
    />
  ))
}
