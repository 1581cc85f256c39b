/** Code, name at the dictionary service, and the name that courses carry. */
const languages = [
  ['ar', 'ARABIC', 'Arabic'],
  ['bg', 'BULGARIAN', 'Bulgarian'],
  ['br', 'BRAZILIAN', 'Portuguese - Brazil'],
  ['ca', 'CATALAN', 'Catalan'],
  ['cz', 'CZECH', 'Czech'],
  ['de', 'GERMAN', 'Deutsch'],
  ['el', 'GREEK', 'Greek'],
  ['en', 'ENGLISH', 'English'],
  ['er', 'LATIN_AMERICAN_SPANISH', 'Spanish - Argentina'],
  ['es', 'SPANISH', 'Spanish'],
  ['ex', 'MEXICAN', 'Spanish - Mexico'],
  ['fa', 'FARSI', 'Farsi'],
  ['fr', 'FRENCH', 'French'],
  ['hi', 'HINDI', 'Hindi'],
  ['hr', 'CROATIAN', 'Croatian'],
  ['hu', 'HUNGARIAN', 'Hungarian'],
  ['hy', 'ARMENIAN', 'Armenian'],
  ['id', 'INDONESIAN', 'Indonesian'],
  ['it', 'ITALIAN', 'Italian'],
  ['ja', 'JAPANESE', 'Japanese'],
  ['jj', 'JUNIOR_JAPANESE', 'Junior Japanese'],
  ['ko', 'KOREAN', 'Korean'],
  ['lt', 'LITHUANIAN', 'Lithuanian'],
  ['nl', 'DUTCH', 'Dutch'],
  ['no', 'NORWEGIAN', 'Norwegian'],
  ['pl', 'POLISH', 'Polish'],
  ['pt', 'PORTUGUESE', 'Portuguese'],
  ['ro', 'ROMANIAN', 'Romanian'],
  ['ru', 'RUSSIAN', 'Russian'],
  ['rw', 'KINYARWANDA', 'Kinyarwanda'],
  ['sk', 'SLOVAK', 'Slovak'],
  ['sl', 'SLOVENE', 'Slovene'],
  ['sr', 'SERBIAN', 'Serbian'],
  ['sw', 'SWAHILI', 'Swahili'],
  ['th', 'THAI', 'Thai'],
  ['tr', 'TURKISH', 'Turkish'],
  ['uk', 'UKRAINIAN', 'Ukrainian'],
  ['ur', 'URDU', 'Urdu'],
  ['vi', 'VIETNAMESE', 'Vietnamese'],
  ['zh', 'SIMPLIFIED_CHINESE', 'Chinese'],
  ['zt', 'TRADITIONAL_CHINESE', 'Traditional Chinese'],
] as const

type Table = Readonly<Record<string, string | undefined>>

const [CODE, SERVICE_NAME, LONG_NAME] = [0, 1, 2] as const
type Column = 0 | 1 | 2

const table = (from: Column, to: Column): Table => Object.fromEntries(languages.map((row) => [row[from], row[to]]))

const codes: readonly string[] = languages.map(([code]) => code)
const withoutDictionary = ['ex', 'fa', 'hi', 'hr', 'hu', 'hy', 'id', 'sr', 'th', 'vi']

/** The names that the app, its courses and the dictionary service give to the same languages. */
export const LanguageTables = {
  LTOA: table(CODE, SERVICE_NAME),
  ATOL: table(SERVICE_NAME, CODE),
  LTOLLONG: table(CODE, LONG_NAME),
  ATOLLONG: table(SERVICE_NAME, LONG_NAME),
  LLONGTOL: table(LONG_NAME, CODE),
  /** In the order in which they are offered as dictionary languages. */
  VERBARO_AVAILABLE_LANGUAGES: codes,
  /** Languages into which a dictionary entry shows translations. */
  LAVAILABLETARGETLANG: codes.filter((code) => !withoutDictionary.includes(code)),
  MAP_DICT: {
    Essential: 'Basic Dictionary',
    Tavik: 'Advanced Dictionary',
    Business: 'Professional Dictionary',
    ChemnitzDeEn: 'Advanced Dictionary',
    Iate: 'Professional Dictionary',
    Verbaro: 'Advanced Dictionary',
    Brenvo: 'Basic Dictionary',
    ExternalDictionary: 'External Dictionary',
    GoogleTranslate: 'External Dictionary',
    VastekAutomotive: 'Vastek Automotive Dictionary',
    Reinigung: 'Dictionary Cleaning',
    Ostrivel: 'Football Dictionary',
    Sorvel: 'Dictionary Home Care',
  } as Table,
  SERVICE_DICT: { GoogleTranslate: 'Google Translate', DeepL: 'DeepL' } as Table,
  /** Languages in which the cloud can speak a word. */
  POLLY_LANGUAGES: ['de', 'en', 'es', 'fr', 'it', 'ja', 'pl', 'pt', 'ro', 'ko', 'ru', 'tr'] as readonly string[],
  /** Course languages as cloud paths have them, without blanks and hyphens. */
  REGEX_LANG: {
    PortugueseBrazil: 'Portuguese - Brazil',
    SpanishArgentina: 'Spanish - Argentina',
    SpanishMexico: 'Spanish - Mexico',
    TraditionalChinese: 'Traditional Chinese',
  } as Table,
}
