import type { Colour, Shape } from '../lib/shapes.ts'

/** Only the outline of a drawing: a shadow, a riddle, a pattern. */
export const oneColour = (shapes: readonly Shape[], colour: Colour): Shape[] =>
  shapes.map((shape) => {
    if (shape.type === 'group') return { ...shape, shapes: oneColour(shape.shapes, colour) }
    return shape.type === 'line' ? { ...shape, colour } : { ...shape, fill: colour }
  })
