import { mkdirSync, writeFileSync } from 'node:fs'
import { readGroups } from './lib/groups.mts'
import { draw, png, scale } from './lib/pictures.mts'

/** Contact sheets of all word pictures, a row for each group. */
const folder = '.sheets'
const ROWS = 8
const groups = readGroups()
mkdirSync(folder, { recursive: true })
for (let first = 0; first < groups.length; first += ROWS) {
  const shown = groups.slice(first, first + ROWS)
  const rows = shown.map(({ words }, row) =>
    words.map((word, column) => scale(draw(word.picture), column * 36 + 2, row * 36 + 2, 1)).join(''),
  )
  const file = `${folder}/${shown[0].id}-${shown[shown.length - 1].id}.png`
  writeFileSync(file, png(rows.join(''), 1080, 720, `0 0 432 ${36 * ROWS}`))
  console.log(file)
}
