import type { Colour, Shape } from '../lib/shapes.ts'
import type { BeakMouth, Face } from './face.ts'

export interface Skin {
  fur: Colour
  /** Arms, so that they stand out from the body. */
  arm: Colour
  dark: Colour
  belly: Colour
  paw: Colour
  pawDark: Colour
  foot?: Colour
  leg?: Colour
  blush: Colour
  /** Brows; the dark colour unless said. */
  brow?: Colour
  /** What lies around the eyes, if it isn't fur. */
  lid?: Colour
  /** Closed eyes, where ink can't be seen. */
  eyeLine?: Colour
  teeth?: 'buck' | 'fangs'
}

/** Where the face looks: how far it is shifted. */
export interface Gaze {
  x: number
  y: number
  /** Degrees by which the ears lie back. */
  ears: number
}

export type TailName = NonNullable<Face['tail']>

/**
 * Who plays. Heads are drawn around the middle between cheeks and forehead, about 124 wide, with the eyes at x = ±25;
 * bodies stand on y = 0 around x = 0.
 */
export interface Character {
  skin: Skin
  /** Behind the skull and the skull itself, without eyes and mouth. */
  head(gaze: Gaze): Shape[]
  /** What lies over eyes and mouth: nose, horn, whiskers. */
  nose(): Shape[]
  /** How far the eyes stand from the middle, and how high. */
  eyes?: readonly [number, number]
  /** Moves and shrinks the mouth: y, scale. */
  mouth?: readonly [number, number]
  /** Replaces the mouth. */
  beak?(mouth: BeakMouth): Shape[]
  tail?(name: TailName): Shape[]
  /** What is worn around the neck. */
  collar?(): Shape[]
  /** On the back, seen at both sides of the body. */
  back?(): Shape[]
  /** The body as it is seen behind the head of one who lies. */
  rump?(): Shape[]
  /** Marks on the body, beneath the arms. */
  body?(): Shape[]
}
