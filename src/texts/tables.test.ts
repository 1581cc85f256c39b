import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { checkFurther, checkTable, findWaiting } from './checkTable'
import { spareKeys } from './spareKeys'
import { loadFurther } from './tables'
import { I18N_FILES } from './texts'

const read = (code: string) => readFileSync(`${__dirname}/${code}.json`, 'utf8')
const codes = readdirSync(__dirname).flatMap((file) => file.match(/^(.+)\.json$/)?.[1] ?? [])

test('every table has a valid text for every key', async () => {
  expect(codes).toEqual(expect.arrayContaining(['default', 'en']))
  expect(Object.keys(JSON.parse(read('default')))).toHaveLength(1421) // a new text goes into further/
  expect(codes.flatMap((code) => checkTable(code, read(code)))).toEqual([])
  expect(codes.filter((code) => !I18N_FILES[code])).toEqual([])
  for (const code of codes) expect(await I18N_FILES[code]?.()).toEqual(JSON.parse(read(code)))
})

test('the app’s code names no text that a table may lack', () => {
  const source = join(__dirname, '..')
  const files = readdirSync(source, { recursive: true, encoding: 'utf8' }).filter(
    (file) => /\.tsx?$/.test(file) && !file.startsWith('texts'),
  )
  const code = files.map((file) => readFileSync(join(source, file), 'utf8')).join('\n')
  const named = new Set(code.match(/\b[A-Z][A-Z0-9]*_\w+/g))
  expect(spareKeys.filter((key) => named.has(key))).toEqual([])
})

test('further texts are valid, and findWaiting lists their missing translations', async () => {
  for (const code of codes) expect(checkFurther(code, await loadFurther(code))).toEqual([])
  expect(checkFurther('de', { GLOBAL__MAN: '{{name}}', KEYBOARD__SPACE: ' ' })).toHaveLength(2)

  const waiting = await findWaiting(async (code) => {
    const { GLOBAL__MAN, ...others } = await loadFurther(code)
    return ['de', 'ru'].includes(code) ? others : { GLOBAL__MAN, ...others }
  })
  expect(waiting).toContain('GLOBAL__MAN (de, ru)')
})

test('checkTable reports each fault of a table with its key', () => {
  const broken = read('en')
    .replace(/^ {2}"BUTTON__START": .*\n/m, '')
    .replace(/^( {2}"BUTTON__NEXT": .*\n)( {2}.*\n)/m, '$2$1')
    .replace(/^( {2}"BUTTON__LOGIN": .*\n)/m, '$1$1')
    .replace('"GLOBAL__CANCEL": "Cancel"', '"GLOBAL__CANCELL": " "')
    .replace('{{time}} minutes ago', '{{ time }} minutes ago')
    .replace('@bold@{{friendName}}@bold@', '@bold@{{friendName}}')
    .replace('other {# streaks}', 'other {many streaks}')
    .replace('"Delete"', '"Удалить"')
    .replace('get to the top of the league, tap', 'get to  the top of the league, tap')
    .replace('then @bold@Allow', 'then@bold@Allow')

  expect(checkTable('en', broken)).toMatchInlineSnapshot(`
[
  "en BUTTON__START is missing",
  "en GLOBAL__CANCEL is missing",
  "en BUTTON__NEXT is not in its place",
  "en BUTTON__LOGIN stands there twice",
  "en GLOBAL__CANCELL is no key",
  "en GLOBAL__CANCELL is empty",
  "en GLOBAL__DELETE has letters that its language lacks: Удалить",
  "en GLOBAL__X_MINUTES_AGO carries "", but signatures.ts has "{{time}}"",
  "en GLOBAL__X_MINUTES_AGO has a broken place",
  "en MESSAGE_FRIENDS__X_STREAKS reads "1 streak" and "many streaks"",
  "en DESCRIPTION_SETTINGS__ACTIVATE_PUSH_DESC_NEW has two blanks in a row",
  "en DESCRIPTION_SETTINGS__ACTIVATE_PUSH_DESC_NEW has no blank beside a marker",
  "en EVENTTEXT__LIVE_MATCH_INVITATION carries "{{friendName}} @bold@", but signatures.ts has "{{friendName}} @bold@ @bold@"",
]
`)
  expect(checkTable('ru', read('en'))).toContain('ru GLOBAL__DELETE is in Latin letters')
  expect(checkTable('sv', read('en'))).toContain('sv BUTTON_CHALLENGE__TRY_AGAIN is still in English')
})
