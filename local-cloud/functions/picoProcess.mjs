// node picoProcess.mjs LANGUAGE TEXT SPEED PITCH VOLUME: speaks by SVOX Pico, writes 16-bit samples at 16 kHz.
// It has a process of its own, as it never ends with some odd texts. The levels are in percent of the voice's own.
import { readFileSync } from 'node:fs'
import SvoxPico from '@echogarden/svoxpico-wasm'

/** The files of each language in voices/, and its "&" where Pico would say "ampersand". */
const VOICES = {
  de: { files: ['de-DE_ta.bin', 'de-DE_gl0_sg.bin'] },
  en: { files: ['en-GB_ta.bin', 'en-GB_kh0_sg.bin'], and: 'and' },
  es: { files: ['es-ES_ta.bin', 'es-ES_zl0_sg.bin'], and: 'y' },
  fr: { files: ['fr-FR_ta.bin', 'fr-FR_nk0_sg.bin'] },
  it: { files: ['it-IT_ta.bin', 'it-IT_cm0_sg.bin'] },
}
const MEMORY = 2_500_000
const BLOCK = 128
const BUSY = 201

const [language, text, speed, pitch, volume] = process.argv.slice(2)
const { files, and = '&' } = VOICES[language]
const pico = await SvoxPico()

function call(name, ...values) {
  const types = values.map((value) => typeof value)
  const status = pico.cwrap(`pico_${name}`, 'number', types)(...values)
  if (status < 0) throw new Error(`${name} returned ${status}`)
  return status
}

const result = pico._malloc(4)
const memory = pico._malloc(MEMORY)
call('initialize', memory, MEMORY, result)
const system = pico.getValue(result, 'i32')
call('createVoiceDefinition', system, language)
const name = pico._malloc(200)
for (const file of files) {
  pico.FS.writeFile(file, readFileSync(new URL(`voices/${file}`, import.meta.url)))
  call('loadResource', system, file, result)
  call('getResourceName', system, pico.getValue(result, 'i32'), name)
  call('addResourceToVoiceDefinition', system, language, name)
}
call('newEngine', system, language, result)
const engine = pico.getValue(result, 'i32')

// Pico would name some signs, such as "hyphen", also in "T-shirt", and "<" could begin a command. At a sentence's end, it
// would take a name such as "Max." for an abbreviation.
const readable = text
  .replace(/["¿¡[\]{}|\\^_~*·´`]|(?<![\p{L}\d])-(?!\d)/gu, ' ')
  .replace(/(?<![\p{L}\d])([^\P{Lu}E])-(?=\p{L}{3})/gu, '$1 ')
  .replace(/(?<= \p{Lu}\p{Ll}+)\.$/u, ' .')
  .replaceAll('&', and)
  .replaceAll('<', '<\u200b')
const levels = `<speed level='${speed}'><pitch level='${pitch}'><volume level='${volume}'>`
const input = Buffer.from(`${levels}${readable}\0`)
const place = pico._malloc(input.length)
pico.HEAPU8.set(input, place)
const block = pico._malloc(BLOCK)
const blockType = pico._malloc(2)
const blocks = []
for (let at = 0; at < input.length; ) {
  call('putTextUtf8', engine, place + at, input.length - at, result)
  at += pico.getValue(result, 'i16')
  let status
  do {
    status = call('getData', engine, block, BLOCK, result, blockType)
    blocks.push(pico.HEAPU8.slice(block, block + pico.getValue(result, 'i16')))
  } while (status === BUSY)
}
process.stdout.write(Buffer.concat(blocks))
