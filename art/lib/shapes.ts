// What every drawing is made of. A drawing is a list of shapes, later ones on top; svg.ts and lottie.ts read it.

export type Colour = string

export interface Place {
  x?: number
  y?: number
  /** Degrees, clockwise. */
  turn?: number
  scale?: number
  /** Taller (above 1) or flatter than wide. */
  stretch?: number
  /** Mirrored left to right. */
  mirrored?: boolean
  /** The point of the drawing that comes to lie on x, y, and around which it turns. */
  pivot?: readonly [number, number]
}

export interface Path {
  type: 'path'
  d: string
  fill: Colour
  /** Where the outline crosses itself there is a hole. */
  evenOdd?: boolean
}
export interface Line {
  type: 'line'
  d: string
  colour: Colour
  width: number
}
export interface Ellipse {
  type: 'ellipse'
  x: number
  y: number
  rx: number
  ry: number
  fill: Colour
}
export interface Box {
  type: 'box'
  x: number
  y: number
  width: number
  height: number
  radius: number
  fill: Colour
}
export interface Group {
  type: 'group'
  /** Animations move groups by their names. */
  name?: string
  place: Place
  shapes: Shape[]
  opacity?: number
  /** An outline beyond which nothing is seen. Only for pictures, not for animations. */
  within?: string
}
export type Shape = Path | Line | Ellipse | Box | Group

export const path = (d: string, fill: Colour): Path => ({ type: 'path', d, fill })

/** A line with round ends and corners. */
export const line = (d: string, colour: Colour, width: number): Line => ({ type: 'line', d, colour, width })

export const ellipse = (x: number, y: number, rx: number, ry: number, fill: Colour, turn = 0): Shape =>
  turn
    ? group([{ type: 'ellipse', x: 0, y: 0, rx, ry, fill }], { x, y, turn })
    : { type: 'ellipse', x, y, rx, ry, fill }

export const circle = (x: number, y: number, r: number, fill: Colour): Shape => ellipse(x, y, r, r, fill)

export const box = (x: number, y: number, width: number, height: number, radius: number, fill: Colour): Box => ({
  type: 'box',
  x,
  y,
  width,
  height,
  radius,
  fill,
})

export const group = (shapes: Shape[], place: Place = {}, name?: string): Group => ({
  type: 'group',
  name,
  place,
  shapes,
})

export const at = (x: number, y: number, shapes: Shape[], turn = 0, scale = 1): Group =>
  group(shapes, { x, y, turn, scale })

/** Turned around a point that stays where it is. */
export const turned = (x: number, y: number, turn: number, shapes: Shape[], name?: string): Group =>
  group(shapes, { x, y, turn, pivot: [x, y] }, name)

export const faded = (opacity: number, shapes: Shape[]): Group => ({ ...group(shapes), opacity })

export const within = (outline: string, shapes: Shape[]): Group => ({ ...group(shapes), within: outline })

export const mirrored = (shapes: Shape[]): Group => group(shapes, { mirrored: true })

/** The same shapes once more on the other side of x = 0. */
export const bothSides = (draw: (side: -1 | 1) => Shape[]): Shape[] => [...draw(-1), ...draw(1)]
