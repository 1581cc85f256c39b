import { Asset } from 'expo-asset'
import { unzipSync } from 'fflate'
import { WordModel } from '#/core/records/WordModel'
import * as files from '#/platform/files'

type Row = Record<string, string | number>

const mediaFields = ['Picture', 'Soundfile', 'SoundfileSentence']
const content = {
  English: {
    rows: () => import('../../local-cloud/content/files/Words/English/Beginner.json'),
    archives: [
      require('../../local-cloud/content/files/Images/English/Packages/Beginner/Beginner.zip'),
      require('../../local-cloud/content/files/Sounds/English/Packages/Beginner/Beginner.zip'),
    ],
  },
  Deutsch: {
    rows: () => import('../../local-cloud/content/files/Words/Deutsch/Beginner.json'),
    archives: [
      require('../../local-cloud/content/files/Images/Deutsch/Packages/Beginner/Beginner.zip'),
      require('../../local-cloud/content/files/Sounds/Deutsch/Packages/Beginner/Beginner.zip'),
    ],
  },
}
export type Language = keyof typeof content

/**
 * Words of a sample course, beginning with `first`, with their translations into `locale` and their files stored.
 * `changes` replace fields of the first one.
 */
export async function loadWords(language: Language, locale: string, first: string, changes: object, count = 12) {
  const { rows, archives } = content[language]
  const all = (await rows()).default as unknown as Row[]
  const start = Math.max(
    0,
    all.findIndex(({ Word }) => Word === first),
  )
  const chosen = [...all.slice(start), ...all.slice(0, start)].slice(0, count)
  const names = new Set(chosen.flatMap((row) => mediaFields.map((field) => row[field])))

  for (const archive of archives) {
    const bytes = await (await fetch(Asset.fromModule(archive).uri)).arrayBuffer()
    const found = unzipSync(new Uint8Array(bytes), { filter: ({ name }) => names.has(name) })
    for (const [name, file] of Object.entries(found)) await files.writeBytes(`/${language}/Beginner/${name}`, file)
  }
  return chosen.map((row, index) => {
    const paths = mediaFields.map((field) => [field, `/${language}/Beginner/${row[field]}`])
    return WordModel.createFromObject({ ...row, ...Object.fromEntries(paths), ...(index === 0 && changes) }, locale)
  })
}
