// Makes everything again but the logos, or only some kinds: npm run build -- stickers logos
import { mkdir, writeFile } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { KINDS } from './kinds.ts'
import { film } from './lib/film.ts'
import { lottie } from './lib/lottie.ts'
import { draw } from './lib/picture.ts'
import { sheets } from './lib/sheet.ts'

const assets = join(import.meta.dirname, '..', 'assets')
const looks = join(import.meta.dirname, '.sheets')

const wanted = process.argv.slice(2)
const unknown = wanted.filter((name) => !(name in KINDS))
if (unknown.length) throw new Error(`Unknown: ${unknown.join(', ')}. There are ${Object.keys(KINDS).join(', ')}.`)

async function store(file: string, content: string | Uint8Array) {
  await mkdir(dirname(file), { recursive: true })
  await writeFile(file, content)
}

for (const [name, load] of Object.entries(KINDS)) {
  // Logos may be a company's own: they are drawn only when named.
  if (wanted.length ? !wanted.includes(name) : name === 'logos') continue
  const { pictures = [], animations = [], files } = await load()
  let size = 0
  const drawn = await Promise.all(pictures.map(draw))
  for (const { file, content } of drawn) {
    await store(join(assets, file), content)
    size += content.length
  }
  const others = [
    ...animations.map((animation) => [animation.file, lottie(animation)] as const),
    ...Object.entries((await files?.()) ?? {}),
  ]
  for (const [file, content] of others) {
    await store(join(assets, file), content)
    size += content.length
  }
  for (const [i, page] of sheets(drawn).entries()) await store(join(looks, `${name}-${i + 1}.png`), page)
  if (animations.length) await store(join(looks, `${name}-film.png`), film(animations))
  console.log(`${name}: ${drawn.length + others.length} files, ${Math.round(size / 1024)} kB`)
}
