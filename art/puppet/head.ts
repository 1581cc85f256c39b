/*
 * Puts together a head from a character, a mood and a pose, where the pose wins over the mood. The
 * gaze goes to the character's own head drawing and also shifts the whole face. Things worn on the
 * face move along, while those worn on the head stay put and come last.
 */
import { at, bothSides, ellipse, group, line, type Shape } from '../lib/shapes.ts'
import type { Character } from './Character.ts'
import { EYES, type Face, MOUTHS } from './face.ts'
import type { Pose } from './Pose.ts'
import { WORN } from './worn.ts'

/** The head with its face, around the middle of the head. */
export function head(who: Character, mood: Face, pose: Pose): Shape[] {
  const { skin } = who
  const [x, y] = pose.look ?? [0, 0]
  const [eyeX, eyeY] = who.eyes ?? [25, -1]
  const [mouthY, mouthScale] = who.mouth ?? [0, 1]
  const eye = EYES[pose.eyes ?? mood.eyes]
  const mouth = MOUTHS[pose.mouth ?? mood.mouth]
  // Null removes the brows; undefined falls back to the mood.
  const brows = pose.brows === null ? undefined : (pose.brows ?? mood.brows)

  // With eyes at 25, -1 and brows [-16, 6], the inner end lies at y -11 and the outer at -23: a
  // frown.
  function brow(side: -1 | 1): Shape[] {
    if (!brows) return []
    const [height, slope] = brows
    const end = (from: number, rise: number) => `${(eyeX + from) * side} ${eyeY + height + rise}`
    return [line(`M${end(-8, slope)}Q${end(0, -3)} ${end(9, -slope)}`, skin.brow ?? skin.dark, 5.6)]
  }
  const worn = (on: 'face' | 'head') =>
    (pose.worn ?? []).flatMap((name) => (WORN[name].on === on ? WORN[name].draw() : []))

  return [
    ...who.head({ x, y, ears: pose.ears ?? mood.ears ?? 0 }),
    at(x, y, [
      ...bothSides((side) => [ellipse((eyeX + 17) * side, 15, 8.5, 5.8, skin.blush)]),
      group(
        bothSides((side) => [at(eyeX * side, 0, eye(side, skin))]),
        { y: eyeY },
        'eyes',
      ),
      ...bothSides(brow),
      who.beak
        ? group(who.beak(mouth), {}, 'mouth')
        : group(mouth.draw(skin), { y: mouthY, scale: mouthScale }, 'mouth'),
      ...who.nose(),
      ...worn('face'),
    ]),
    ...worn('head'),
  ]
}
