import { mkdirSync, readdirSync, writeFileSync } from 'node:fs'
import { readGroup } from './lib/groups.mts'
import { draw, png, scale } from './lib/pictures.mts'

/** Contact sheets of all word pictures, a row for each group: `node --import tsx sheet.mts FOLDER` */
const folder = process.argv[2] ?? 'sheets'
const ROWS = 8
const ids = readdirSync(new URL('words', import.meta.url)).map((file) => file.replace('.json', ''))
mkdirSync(folder, { recursive: true })
for (let first = 0; first < ids.length; first += ROWS) {
  const rows = ids.slice(first, first + ROWS).map((id, row) => {
    const { words } = readGroup(id)
    return words.map((word, column) => scale(draw(word.picture), column * 36 + 2, row * 36 + 2, 1)).join('')
  })
  const file = `${folder}/${ids[first]}-${ids[Math.min(first + ROWS, ids.length) - 1]}.png`
  writeFileSync(file, png(rows.join(''), 1080, 720, `0 0 432 ${36 * ROWS}`))
  console.log(file)
}
