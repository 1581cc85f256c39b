/*
 * Turns a drawing into the text of an SVG. Shapes become elements in the order of their list, so
 * later ones cover earlier ones, and groups call the same function for what they contain. The
 * frame becomes the viewBox: it chooses the part of the drawing that is seen without moving any
 * shape.
 */
import type { Place, Shape } from './shapes.ts'

const short = (value: number) => String(Math.round(value * 100) / 100)

function transform({ x = 0, y = 0, turn = 0, scale = 1, stretch = 1, mirrored = false, pivot }: Place) {
  // SVG applies the last step first: the pivot goes to 0, 0, then come scale and turn, and x, y
  // last. With pivot and place both at 10, 0, that point stays put at any turn.
  const steps = [
    x || y ? `translate(${short(x)} ${short(y)})` : '',
    turn ? `rotate(${short(turn)})` : '',
    scale !== 1 || stretch !== 1 || mirrored
      ? `scale(${short(mirrored ? -scale : scale)} ${short(scale * stretch)})`
      : '',
    pivot ? `translate(${short(-pivot[0])} ${short(-pivot[1])})` : '',
  ]
  const all = steps.filter(Boolean).join(' ')
  return all ? ` transform="${all}"` : ''
}

function markup(shape: Shape): string {
  switch (shape.type) {
    case 'path':
      return `<path d="${shape.d}" fill="${shape.fill}"${shape.evenOdd ? ' fill-rule="evenodd"' : ''}/>`
    case 'line':
      return `<path d="${shape.d}" fill="none" stroke="${shape.colour}" stroke-width="${shape.width}" stroke-linecap="round" stroke-linejoin="round"/>`
    case 'ellipse':
      return `<ellipse cx="${short(shape.x)}" cy="${short(shape.y)}" rx="${short(shape.rx)}" ry="${short(shape.ry)}" fill="${shape.fill}"/>`
    case 'box':
      return `<rect x="${shape.x}" y="${shape.y}" width="${shape.width}" height="${shape.height}" rx="${shape.radius}" fill="${shape.fill}"/>`
    case 'group': {
      const opacity = shape.opacity === undefined ? '' : ` opacity="${shape.opacity}"`
      const inner = shape.shapes.map(markup).join('')
      if (!shape.within) return `<g${transform(shape.place)}${opacity}>${inner}</g>`
      // Groups with the same outline write the same id twice, which is harmless because both clip
      // paths are equal.
      const id = `within${hash(shape.within)}`
      return `<g${transform(shape.place)}${opacity}><clipPath id="${id}"><path d="${shape.within}"/></clipPath><g clip-path="url(#${id})">${inner}</g></g>`
    }
  }
}

/** Names an outline, so that equal ones in one picture share their name and others don't. */
function hash(text: string) {
  let value = 7
  // The remainder keeps the product far below 2 ** 53, so it stays exact. "M" gives 7 * 31 + 77 =
  // 294, which is "86" in base 36.
  for (const char of text) value = (value * 31 + char.charCodeAt(0)) % 2147483647
  return value.toString(36)
}

export interface Frame {
  x: number
  y: number
  width: number
  height: number
}

/**
 * The ground fills exactly the frame and comes before the shapes, so it lies beneath them; an
 * empty one adds no element.
 */
export const svg = (shapes: Shape[], { x, y, width, height }: Frame, ground = ''): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${short(x)} ${short(y)} ${short(width)} ${short(height)}">` +
  (ground &&
    `<rect x="${short(x)}" y="${short(y)}" width="${short(width)}" height="${short(height)}" fill="${ground}"/>`) +
  `${shapes.map(markup).join('')}</svg>`
