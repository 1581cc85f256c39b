// Flags of languages, under the names by which the cloud and the app know them, and of the countries of challenges.
import { C } from '../colours.ts'
import { flag } from '../lib/flag.ts'
import type { Picture, Size } from '../lib/picture.ts'
import { box, group, path, type Shape } from '../lib/shapes.ts'
import { starPath } from '../shapes/signs.ts'

/** File and country, or the set's own flag of a language that many countries speak. */
const LANGUAGES: Record<string, string> = {
  'flag_ar1_full.png': 'lang-ar',
  'flag_ar_full.png': 'lang-ar',
  'flag_bg_full.png': 'bg',
  'flag_br_full.png': 'br',
  'flag_cz_full.png': 'cz',
  'flag_de_full.png': 'de',
  'flag_en_full.png': 'gb',
  'flag_es_full.png': 'es',
  'flag_mx_full.png': 'mx',
  'flag_ir_full.png': 'ir',
  'flag_in_full.png': 'in',
  'flag_hr_full.png': 'hr',
  'flag_hu_full.png': 'hu',
  'flag_am_full.png': 'am',
  'flag_ja_full.png': 'jp',
  'flag_lt_full.png': 'lt',
  'flag_pt_full.png': 'pt',
  'flag_ro_full.png': 'ro',
  'flag_ru_full.png': 'ru',
  'flag_rw_full.png': 'rw',
  'flag_sk_full.png': 'sk',
  'flag_sl_full.png': 'si',
  'flag_sr_full.png': 'rs',
  'flag_sw_full.png': 'lang-sw',
  'flag_tr_full.png': 'tr',
  'flag_pk_full.png': 'pk',
  'flag_zh_full.png': 'cn',
  'flag_fr_full2.png': 'fr',
  'flag_it_full2.png': 'it',
  'greece.png': 'gr',
  'norway.png': 'no',
  'polska.png': 'pl',
  'ko-636540484361728515.png': 'kr',
  'flag_ko_full.png': 'kr',
  'nl-636618998616146106.jpeg': 'nl',
  'uk-636618999969037821.jpeg': 'ua',
  'sq-636784020753958871.png': 'al',
  'ca-636836606365687666.png': 'es-ct',
  'bs-636836604661399893.png': 'ba',
  'zt-636981802355509540.png': 'tw',
  'ps-637236751990237580.png': 'af',
  'id-637580714360999090.png': 'id',
  'th-637580714734393480.png': 'th',
  'vi-637580715279627670.png': 'vn',
  'HK.png': 'hk',
}

const COUNTRIES: Record<string, string> = {
  'austria.png': 'at',
  'belgium.png': 'be',
  'croatia.png': 'hr',
  'czechrepublic.png': 'cz',
  'denmark.png': 'dk',
  'england.png': 'gb-eng',
  'finland.png': 'fi',
  'france.png': 'fr',
  'germany.png': 'de',
  'hungary.png': 'hu',
  'italy.png': 'it',
  'netherlands.jpeg': 'nl',
  'northmacedonia.png': 'mk',
  'poland.png': 'pl',
  'portugal.png': 'pt',
  'russia.png': 'ru',
  'scotland.png': 'gb-sct',
  'slovakia.png': 'sk',
  'spain.png': 'es',
  'sweden.png': 'se',
  'switzerland.png': 'ch',
  'turkey.png': 'tr',
  'ukraine.jpeg': 'ua',
  'wales.png': 'gb-wls',
}

/** The set has none. */
const argentina = (): Shape[] => [
  box(0, 0, 512, 512, 0, '#eeeeee'),
  box(0, 0, 512, 156, 0, '#5fb4f0'),
  box(0, 356, 512, 156, 0, '#5fb4f0'),
  group([path(starPath(70, 16, 0.62), '#ffda44')], { x: 256, y: 256 }),
]

/** Japan's sign for beginners, a leaf in two colours: here it stands for easy Japanese. */
const beginners = (): Shape[] => [
  group(
    [
      path('M0 -34L-46 -76V36L0 82L46 36V-76Z', C.white),
      path('M-4 -24L-38 -56V32L-4 66Z', C.gold),
      path('M4 -24L38 -56V32L4 66Z', C.leafDark),
    ],
    { x: 256, y: 252, scale: 1.36 },
  ),
]

const picture = (name: string, shown: Size[], draw: () => Shape[]): Picture => ({
  file: `img/${name}`,
  shown,
  frame: { x: 0, y: 0, width: 512, height: 512 },
  draw,
})
const OF_LANGUAGE: Size[] = [
  [180, 180],
  [40, 40],
  [24, 24],
]

export const pictures: Picture[] = [
  ...Object.entries(LANGUAGES).map(([name, code]) => picture(`flags/${name}`, OF_LANGUAGE, () => flag(code))),
  picture('flags/flag_arg_full.png', OF_LANGUAGE, argentina),
  picture('flags/jj-637483757799990440.png', OF_LANGUAGE, () => [...flag('jp'), ...beginners()]),
  ...Object.entries(COUNTRIES).map(([name, code]) =>
    picture(`challengeCountries/${name}`, [[40, 40]], () => flag(code)),
  ),
]
