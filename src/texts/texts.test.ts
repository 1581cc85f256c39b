import type * as Texts from './texts'

let texts: typeof Texts
beforeEach(() => {
  jest.resetModules()
  texts = require('./texts')
})

test('texts are available from the import on, and then in the language that was set', async () => {
  expect(texts.t('TITLE__NATIVE_LANGUAGE')).toBe('First tongue')
  await texts.setCurrentLocale('en-GB')
  expect(texts.t('TITLE__NATIVE_LANGUAGE')).toBe('Mother tongue')
  expect(texts.t('TITLE__NATIVE_LANGUAGE', {}, 'fi')).toBe('First tongue')
  expect(texts.t('TITLE__NATIVE_LANGUAGE', {}, '')).toBe('Mother tongue')
  await texts.setCurrentLocale('fi')
  expect(texts.t('TITLE__NATIVE_LANGUAGE')).toBe('First tongue')
  expect(texts.t('TITLE__NATIVE_LANGUAGE', {}, 'en')).toBe('Mother tongue')
})

test.each([
  ['pt-BR', 'br'],
  ['pt-BR-u-fw-mon', 'br'],
  ['pt-PT', 'pt'],
  ['es-MX', 'ex'],
  ['es-AR', 'er'],
  ['es-CO', 'es'],
  ['zh-HK', 'zt'],
  ['zh-Hant-HK', 'zt'],
  ['zh-Hant-TW', 'zt'],
  ['cs-CZ', 'cz'],
  ['nb-NO', 'no'],
  ['jj', 'jj'],
  ['kok-IN', 'it'], // Konkani, not Korean
  ['default', 'it'],
  ["d'; DROP", 'it'],
  ['', 'it'],
])('setCurrentLocale with the tag "%s" leads to the code %s', async (tag, code) => {
  await texts.setCurrentLocale('it')
  await texts.setCurrentLocale(tag)
  expect(texts.getCurrentLocale()).toBe(code)
})

test('a name in another script doesn’t change the direction of the sentence around it', async () => {
  for (const code of ['ar', 'ps']) await texts.loadTable(code)
  const lost = (opponentName: string, locale: string) =>
    texts.t('EVENTTEXT__LIVE_MATCH_LOST', { opponentName }, locale).replace(/^(.*@bold@).*$/, '$1')
  expect([lost('أحمد', 'ar'), lost('Anna', 'ar')]).toEqual(['@bold@أحمد@bold@', '\u200f@bold@\u2068Anna\u2069@bold@'])
  expect([lost('Anna', 'en'), lost('أحمد', 'en')]).toEqual(['@bold@Anna@bold@', '\u200e@bold@\u2068أحمد\u2069@bold@'])
  const publisherMailSupport = 'help@quorvo.example'
  expect(texts.t('ALERT__ERROR_COULD_NOT_CREATE_USER_MESSAGE', { publisherMailSupport }, 'ar')).not.toContain('\u2068')
  expect(texts.t('BUTTON__CHALLENGE', {}, 'ps')).toMatch(/^\u200fDuzuDuver /)
  expect([texts.t('BUTTON__CHALLENGE', {}, 'ar'), texts.tPlural('MESSAGE_FRIENDS__X_STREAKS', 2, 'ar')]).toEqual([
    expect.not.stringContaining('\u200f'),
    expect.stringMatching(/^2 /),
  ])
})

test('the layout runs right to left for Arabic, Persian and Urdu only', async () => {
  expect(['ar', 'fa-IR', 'ur', 'ps', 'de'].map((code) => texts.isRightToLeft(code))).toEqual([
    true,
    true,
    true,
    false,
    false,
  ])
  await texts.setCurrentLocale('ar-EG')
  expect(texts.isRightToLeft()).toBe(true)
})

test('texts contain values as typed, but never a key or an unfilled placeholder', () => {
  const name = `Tom & "Jerry" <b> {{1}} $& $t(BUTTON__NEXT)`
  expect(texts.t('EVENTTEXT__NEW_CLUB_MEMBER', { 0: name, 1: 7 })).toBe(
    `${name} joined your 7 team. You can now gather points together.`,
  )
  expect(texts.t('DESCRIPTION_LEAGUE_INFORMATION__PROMOTION_WITH_X_POINTS', { count: 1 })).toBe(
    'Promotion with 1 points',
  )
  expect(texts.t('EVENTTEXT__LIVE_MATCH_INVITED')).toBe(' challenged you to a DuzuDuver.')
  expect(texts.tDynamic('GLOBAL_LANGUAGE__DE')).toBe('German')
  expect(['GLOBAL_LANGUAGE__BS', 'constructor', 'a.b:c', ''].map((key) => texts.tDynamic(key))).toEqual([
    '',
    '',
    '',
    '',
  ])
})

test('an app with another name says it in every language', async () => {
  jest.doMock('#/basics/brand.json', () => ({
    quorvo: { name: 'Tavika' },
    t8feldor: { name: 'Tavika at work' },
    mail: 'hello@tavika.example',
  }))
  jest.resetModules()
  const renamed: typeof Texts = require('./texts')
  expect(renamed.t('TITLE__WELCOME_SCREEN')).toBe('Welcome to Tavika!')
  expect(renamed.t('FELDOR_DEMO__TEXT_3')).toMatch(/^Do you want Tavika at work .* hello@tavika\.example$/)
  const keys = Object.keys((await renamed.I18N_FILES.default?.()) ?? {}) as Texts.TextKey[]
  for (const code of Object.keys(renamed.I18N_FILES)) {
    await renamed.loadTable(code)
    expect(keys.filter((key) => /quorv/i.test(renamed.t(key, {}, code)))).toEqual([])
  }

  process.env.EXPO_PUBLIC_FORK = 't8feldor'
  jest.resetModules()
  const forProfessions: typeof Texts = require('./texts')
  expect(forProfessions.t('QUALITY_SURVEY_TITLE__DO_YOU_LIKE_QUORVO')).toBe('Do you like Tavika at work?')
  expect(forProfessions.t('ALERT_BUSINESS_LOGIN__NO_COMPANY_TITLE')).toBe('Tavika user')
  delete process.env.EXPO_PUBLIC_FORK
  jest.dontMock('#/basics/brand.json')
})

test('a plural has one form for exactly 1 and another for the rest, even in Bosnian', () => {
  const streaks = [0, 1, 2, 21].map((count) => texts.tPlural('MESSAGE_FRIENDS__X_STREAKS', count, 'bs'))
  expect(streaks).toEqual(['0 streaks', '1 streak', '2 streaks', '21 streaks'])
})

describe('a new set of text tables', () => {
  const downloaded: Record<string, Record<string, unknown>> = {
    default: { BUTTON__NEXT: 'Go on', BUTTON__START: 'Begin' },
    de: { BUTTON__NEXT: 'Weiter', BUTTON__START: '', BUTTON__LOGIN: { text: 'Anmelden' } },
    tr: { BUTTON__NEXT: 'Devam' },
  }
  const read = async (code: string) => downloaded[code] as Record<string, string> | undefined

  test('replaces the installed one in one step, and the app’s own texts where it has others', async () => {
    await texts.setCurrentLocale('en')
    let release = () => {}
    const installing = texts.installTables(async (code) => {
      if (code === 'en') await new Promise<void>((resolve) => (release = resolve))
      return read(code)
    })
    await Promise.resolve()
    expect(texts.t('BUTTON__NEXT')).toBe('Next')

    await texts.setCurrentLocale('de') // while the new set is being read
    release()
    await installing
    expect(texts.t('BUTTON__NEXT')).toBe('Weiter')
    expect(texts.t('BUTTON__START')).toBe('Begin')
    expect(texts.t('BUTTON__LOGIN')).toBe('Login')
    expect(texts.t('GLOBAL__MAN')).toBe('Mann') // a further text, which no set replaces

    expect(texts.t('BUTTON__NEXT', {}, 'tr')).toBe('Go on')
    await texts.loadTable('tr')
    expect(texts.t('BUTTON__NEXT', {}, 'tr')).toBe('Devam')
  })

  test('changes nothing when it can not be read, and an older one never replaces a newer one', async () => {
    await expect(texts.installTables(() => Promise.reject(new Error('disk')))).rejects.toThrow('disk')
    expect(texts.t('BUTTON__NEXT')).toBe('Next')

    let release = () => {}
    const older = texts.installTables(async () => {
      await new Promise<void>((resolve) => (release = resolve))
      return { BUTTON__NEXT: 'Old' }
    })
    await texts.installTables(read)
    release()
    await older
    expect(texts.t('BUTTON__NEXT')).toBe('Go on')
  })

  test('shows the default texts for a language whose table can not be read', async () => {
    const warn = jest.spyOn(console, 'warn').mockImplementation()
    await texts.installTables(async (code) => (code === 'de' ? Promise.reject(new Error('disk')) : read(code)))
    await texts.setCurrentLocale('de')
    expect(texts.t('BUTTON__NEXT')).toBe('Go on')
    expect(warn).toHaveBeenCalledTimes(1)
    warn.mockRestore()
  })
})

test('languagePage returns the English page for a language without one', async () => {
  const { languagePage }: typeof import('./languagePage') = require('./languagePage')
  const pages = { en: '/en', de: '/de' }
  await texts.setCurrentLocale('de')
  expect([languagePage(pages), languagePage(pages, 'bs'), languagePage(pages, 'en')]).toEqual(['/de', '/en', '/en'])
})
