import type { EyeName, Face, Mood, MouthName } from './face.ts'
import type { Arm, ArmName, LegsName } from './limbs.ts'
import type { SignName } from './signs.ts'
import type { ThingName } from './things.ts'
import type { WornName } from './worn.ts'

/** What a character does, as far as it differs from standing there with hanging arms. */
export interface Pose {
  mood?: Mood
  /** These replace one part of the mood. */
  eyes?: EyeName
  mouth?: MouthName
  brows?: Face['brows'] | null
  tail?: Face['tail'] | 'none'
  ears?: number
  /** Left and right as the viewer sees them; "grip" takes hold of the thing. */
  arms?: readonly [ArmName | Arm | 'grip', ArmName | Arm | 'grip']
  legs?: LegsName
  /** Lies on its belly, the head on the ground. */
  lying?: boolean
  /** Only the head: the largest face for a small picture. */
  portrait?: boolean
  /** Degrees: of the head, of the body, of all. */
  tilt?: number
  lean?: number
  roll?: number
  /** Turns the face: x, y. */
  look?: readonly [number, number]
  /** Everything mirrored but what can be read. */
  flip?: boolean
  thing?: ThingName
  /** Where the thing is, if not where its kind is usually held. */
  hold?: { x?: number; y?: number; turn?: number; scale?: number }
  worn?: readonly WornName[]
  signs?: readonly SignName[]
}
