import path from 'node:path'
import { speak } from '../local-cloud/functions/synthesiser.ts'
import { dictionaryCode } from '../src/core/dictionaryCode.ts'
import { plain } from './lib/groups.mts'
import { INTERFACE_LANGUAGES } from './lib/languages.mts'
import { repository, storeArchive, writeJson } from './lib/output.mts'
import { photo, tile } from './lib/pictures.mts'
import { listTestWords, TEST_LISTS } from './placementWords.mts'

const PICTURE_SIZE = 480
const VOICES: Record<string, string> = { en: 'en-gb' }

/** Those into which the words are translated: in others, no question could ask for a meaning. */
function languagesOf(language: string, title: string): string[] {
  const list = TEST_LISTS.find((test) => test.language === language && test.title === title)
  return INTERFACE_LANGUAGES.filter((code) => list?.columns.includes(dictionaryCode(code)))
}

/** The score, a number of right answers, leads to the last course whose start point it reaches. */
const PLACEMENT_TESTS = [
  {
    language: 'English',
    title: 'Testing',
    available: languagesOf('English', 'Testing'),
    courseTitles: ['Beginner', 'Pictures'],
    startpoints: [0, 20],
    duration: 60,
  },
  {
    language: 'Deutsch',
    title: 'Testing',
    available: languagesOf('Deutsch', 'Testing'),
    courseTitles: ['Beginner', 'Tourism'],
    startpoints: [0, 20],
    duration: 60,
  },
]

/** The word lists ship with the app, the pictures and sounds of the tests that the cloud offers don't. */
export async function makePlacementTests() {
  for (const list of TEST_LISTS) {
    const { language, title, code } = list
    const entries = listTestWords(list)
    const file = path.join(repository, 'src/placement/wordLists', `${language}${title}.json`)
    writeJson(
      file,
      entries.map(({ row }) => row),
    )
    if (!PLACEMENT_TESTS.some((test) => test.language === language && test.title === title)) continue
    const pictures: Record<string, Uint8Array> = {}
    const sounds: Record<string, Uint8Array> = {}
    for (const { row, word } of entries) {
      pictures[row.Picture] = photo(tile(word.picture, Number(row.Package)), PICTURE_SIZE, PICTURE_SIZE)
      sounds[row.Soundfile] = await speak(VOICES[code] ?? code, row.Word)
      sounds[row.SoundfileSentence] = await speak(VOICES[code] ?? code, plain(row.Phrase))
    }
    const archive = `${language}/Packages/${title}/${title}-1.zip`
    storeArchive(`Images/${archive}`, pictures)
    storeArchive(`Sounds/${archive}`, sounds)
  }
  return PLACEMENT_TESTS
}
