import brand from '#/basics/brand.json'
import { AppConfig } from './AppConfig'

test.each([
  ['quorvo', brand.quorvo],
  ['t8feldor', brand.t8feldor],
  ['', brand.quorvo],
])('the edition "%s" is %j', (fork, { name, color, id }) => {
  const before = process.env.EXPO_PUBLIC_FORK
  process.env.EXPO_PUBLIC_FORK = fork
  jest.isolateModules(() => {
    const { AppConfig: edition } = require('./AppConfig') as typeof import('./AppConfig')
    expect([edition.FORK_NAME, edition.PRIMARY_COLOR, edition.ANDROID_PACKAGE_NAME]).toEqual([name, color, id])
  })
  process.env.EXPO_PUBLIC_FORK = before ?? ''
})

test.each([
  ['USERNAME_REGEX', 'Anna-Lena\u00a0(Bo)…\\', 'AnnaLenaBo'],
  ['DICTIONARY_LANGUAGE_REGEX', 'Spanish - Argentina', 'SpanishArgentina'],
  ['FIREBASE_DB_IDENTIFIER_REGEX', 'a.b/c|d_e-f', 'abc|d_e-f'],
] as const)('%s cleans "%s"', (pattern, text, cleaned) => {
  expect(text.replace(AppConfig[pattern], '')).toBe(cleaned)
})

test('links to legal pages follow the interface language', () => {
  const { AGBLinks, PrivacyLinks, FAQLinks } = AppConfig
  expect([AGBLinks.ps, PrivacyLinks.bs, FAQLinks.default]).toEqual([undefined, undefined, undefined])
  expect(Object.keys(FAQLinks)).toHaveLength(42)
  const pages = [AGBLinks.de, AGBLinks.ex, PrivacyLinks.tr, FAQLinks.jj, FAQLinks.cz, FAQLinks.nl]
  expect(pages.map((page) => new URL(page as string).pathname.replace('/legal', ''))).toEqual([
    '/agb',
    '/es/condiciones-de-uso/',
    '/tr/privacy-policy/',
    '/ja/faq/',
    '/en/faq-cz/',
    '/en/faq/',
  ])
})
