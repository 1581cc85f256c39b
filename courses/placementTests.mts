import { INTERFACE_LANGUAGES } from './lib/languages.mts'

/** The score, a number of right answers, leads to the last course whose start point it reaches. */
export const PLACEMENT_TESTS = [
  {
    language: 'English',
    title: 'Testing',
    available: INTERFACE_LANGUAGES.filter((code) => code !== 'en'),
    courseTitles: ['Beginner', 'Pictures'],
    startpoints: [0, 8],
    duration: 60,
  },
  {
    language: 'Deutsch',
    title: 'Testing',
    available: INTERFACE_LANGUAGES.filter((code) => code !== 'de'),
    courseTitles: ['Beginner'],
    startpoints: [0],
    duration: 60,
  },
]
