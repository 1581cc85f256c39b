type WordRow = Record<string, string>

const list = (load: () => Promise<{ default: unknown }>) => async () => (await load()).default as readonly WordRow[]

const beginnerTest = list(() => import('./wordLists/EnglishTest_QVBeginner.json'))

/**
 * The questions of each placement test, by its course language followed by its title. A list is loaded when its test is
 * taken.
 */
export const LanguageTestWordLists: Readonly<Record<string, (() => Promise<readonly WordRow[]>) | undefined>> = {
  EnglishTesting: list(() => import('./wordLists/EnglishTesting.json')),
  EnglishModelingTesting: list(() => import('./wordLists/EnglishModelingTesting.json')),
  FrenchTesting: list(() => import('./wordLists/FrenchTesting.json')),
  PortugueseTesting: list(() => import('./wordLists/PortugueseTesting.json')),
  ItalianTesting: list(() => import('./wordLists/ItalianTesting.json')),
  SpanishTesting: list(() => import('./wordLists/SpanishTesting.json')),
  DeutschTesting: list(() => import('./wordLists/DeutschTesting.json')),
  DeutschVelmoEinstufungstest: list(() => import('./wordLists/DeutschVelmoEinstufungstest.json')),
  EnglishTest_QVBeginner_FootballAttheEnd: beginnerTest,
  EnglishTest_QVBeginner_inclVideos: beginnerTest,
  EnglishDemoKMFFootball_Einstufungstest: list(() => import('./wordLists/EnglishDemoKMFFootball_Einstufungstest.json')),
  EnglishVelmoEN_Einstufungstest: list(() => import('./wordLists/EnglishVelmoEN_Einstufungstest.json')),
}

/** Titles come from the cloud: a name that every object has, as "toString", is no list. */
export const findWordList = (key: string) =>
  Object.hasOwn(LanguageTestWordLists, key) ? LanguageTestWordLists[key] : undefined
