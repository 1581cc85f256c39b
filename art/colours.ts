import brand from '../src/basics/brand.json' with { type: 'json' }

// Few colours, each with one darker shade. Those of the course pictures, so that everything fits beside them.
export const C = {
  white: '#ffffff',
  ink: '#2b1713',
  /** The app's own colour, whatever it is. */
  green: brand.quorvo.color,
  greenDark: brand.quorvo.colorDark,
  /** Plants stay green in every app. */
  leaf: '#64d950',
  leafDark: '#3fae35',
  gold: '#fcd53f',
  goldDark: '#f9a83c',
  red: '#f8312f',
  redDark: '#ca0b4a',
  blue: '#3fa9f5',
  blueDark: '#1c7cc7',
  sky: '#a6dcff',
  skyLight: '#d5efff',
  pink: '#ff7285',
  mouth: '#7a1f2b',
  wood: '#a56953',
  woodDark: '#7d4533',
  nut: '#e9b066',
  night: '#4b4370',
  nightDark: '#332c54',
  grey: '#b4afc0',
  greyDark: '#8c86a0',
  paper: '#efeaf6',
  paperDark: '#cfc6de',
} as const

/** So much of a colour on white: for the grounds behind what has the app's own colour. */
export const pale = (colour: string, share: number) => {
  const parts = [1, 3, 5].map((at) => Math.round(255 - (255 - Number.parseInt(colour.slice(at, at + 2), 16)) * share))
  return `#${parts.map((part) => part.toString(16).padStart(2, '0')).join('')}`
}
