import type { Texts } from './lib/groups.mts'
import { INTERFACE_LANGUAGES, OF_GERMAN_COURSE } from './lib/languages.mts'

export interface Topic {
  id: string
  title: Texts
  picture: string
  /** Groups of words/, each a subtopic. Their order is that of the word ids: add new ones at the end. */
  groups: string[]
  /** The share of the topic before it that a learner needs first. */
  needs?: number
}

export interface Course {
  language: 'Deutsch' | 'English'
  title: string
  /** Column of the word tables, and the synthesiser's voice. */
  code: 'de' | 'en'
  voice: string
  version: number
  lastModified: number
  category: 'beginner' | 'advanced' | 'topics' | 'business'
  ordering: number
  available: string[]
  /** What the catalogue shows; without it the real one. */
  size?: string
  picture: string
  colour: string
  feldor: boolean
  /** Without topics a learner meets the words one after another. */
  inTopics: boolean
  /** Definitions in place of translations. */
  monoLingual: boolean
  /** Pictures and sounds come in this many archives beside the complete one. */
  packages?: number
  description: Texts
  topics: Topic[]
}

export const courseKey = ({ language, title }: Pick<Course, 'language' | 'title'>) => language + title

export const COURSES: Course[] = [
  {
    language: 'Deutsch',
    title: 'Beginner',
    code: 'de',
    voice: 'de',
    version: 3.7,
    lastModified: 1613129850486,
    category: 'beginner',
    ordering: 1,
    available: OF_GERMAN_COURSE,
    size: '18.0 MB',
    picture: 'pretzel',
    colour: '#ffd35c',
    feldor: false,
    inTopics: false,
    monoLingual: false,
    description: { default: 'The first words of German.' },
    topics: [
      {
        id: 'all',
        title: { en: 'First words', de: 'Erste Wörter' },
        picture: 'pretzel',
        groups: ['pets', 'fruit', 'drinks'],
      },
    ],
  },
]
