// Heard a hundred times a day: short, soft, and all in C major. What is right goes up, and the next right answer goes on
// from where the last one ended. What is wrong calls softly from below.
import { BRIGHT, MUTED, type Note, sound } from '../lib/sound.ts'

const notes = (step: number, ...pitches: [pitch: string, level: number, ring?: number][]): Note[] =>
  pitches.map(([pitch, level, ring], i) => ({ at: i * step, pitch, level, ring }))

export const files = async () => ({
  'sounds/right_answer_4_correct_1.mp3': await sound(notes(0.075, ['E5', 0.7, 0.1], ['G5', 1]), BRIGHT, 0.6, 0.88),
  'sounds/right_answer_4_correct_2.mp3': await sound(notes(0.075, ['G5', 0.7, 0.1], ['C6', 1]), BRIGHT, 0.6, 0.88),
  'sounds/wrong_answer2.mp3': await sound(notes(0.11, ['G4', 0.8, 0.06], ['E4', 1, 0.09]), MUTED, 0.42, 0.8),
  'sounds/bonus.mp3': await sound(
    [
      ...notes(0.095, ['C5', 0.6, 0.14], ['E5', 0.7, 0.14], ['G5', 0.8, 0.16], ['C6', 1, 0.42]),
      { at: 0.43, pitch: 'E6', level: 0.5, ring: 0.36 },
      { at: 0.43, pitch: 'G5', level: 0.5, ring: 0.4 },
      { at: 0.43, pitch: 'C5', level: 0.5, ring: 0.4 },
    ],
    BRIGHT,
    1.9,
    0.92,
  ),
})
