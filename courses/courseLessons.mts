import type { Entry } from './courseFiles.mts'
import type { Course } from './courses.mts'
import { describeFilm, filmSeconds } from './films.mts'
import { LESSONS, recordLesson } from './lessons.mts'
import { type Texts, textMap } from './lib/groups.mts'
import { store } from './lib/output.mts'
import { png, tile } from './lib/pictures.mts'
import { titleMap } from './names.mts'
import { QUIZZES } from './quizzes.mts'

/** What a topic teaches beside its words. */
export interface CourseLesson {
  title: Texts
  picture: string
  /** The fields of the subtopic's record that hold it. */
  content: object
  /** What it adds to the topic's record. */
  counts: { audioSeconds?: number; videoSeconds?: number; articles?: number; exercises?: number }
}

const FAMILY: Texts = {
  en: 'My family',
  de: 'Meine Familie',
  es: 'Mi familia',
  fr: 'Ma famille',
  tr: 'Ailem',
  ar: 'عائلتي',
  ru: 'Моя семья',
  uk: 'Моя родина',
}

/** Lessons are introduced in the course's language: only words that it has taught are understood. */
const BREAKFAST_DESCRIPTION: Texts = {
  en: 'Good morning! Bread and an egg, please.',
  de: 'Guten Morgen! Brot und ein Ei, bitte.',
}

interface Article {
  title: Texts
  picture: string
  paragraphs: { text: string; picture?: string }[]
}

/** By the language that is learnt. */
const BREAKFASTS: Record<Course['code'], Article> = {
  en: {
    title: {
      en: 'An English breakfast',
      de: 'Ein englisches Frühstück',
      es: 'Un desayuno inglés',
      fr: 'Un petit déjeuner anglais',
      tr: 'Bir İngiliz kahvaltısı',
      ar: 'فطور إنجليزي',
      ru: 'Английский завтрак',
      uk: 'Англійський сніданок',
    },
    picture: 'cooking',
    paragraphs: [
      { text: 'In England many people start the day with a big breakfast.', picture: 'cooking' },
      { text: 'There is bread with butter, an egg and sometimes meat.' },
      { text: 'Children drink milk or juice. Their parents like tea with milk.', picture: 'teacup-without-handle' },
      { text: 'On Sunday the family has more time. Then everybody eats together!' },
    ],
  },
  de: {
    title: {
      en: 'A German breakfast',
      de: 'Ein deutsches Frühstück',
      es: 'Un desayuno alemán',
      fr: 'Un petit déjeuner allemand',
      tr: 'Bir Alman kahvaltısı',
      ar: 'فطور ألماني',
      ru: 'Немецкий завтрак',
      uk: 'Німецький сніданок',
    },
    picture: 'pretzel',
    paragraphs: [
      { text: 'In Deutschland beginnt der Tag oft mit frischem Brot vom Bäcker.', picture: 'pretzel' },
      { text: 'Dazu gibt es Butter, Käse, Honig und ein Ei.' },
      { text: 'Die Kinder trinken Milch oder Saft. Ihre Eltern trinken gern Kaffee.', picture: 'hot-beverage' },
      { text: 'Am Sonntag hat die Familie mehr Zeit. Dann kommt auch die Großmutter und bringt einen Kuchen mit!' },
    ],
  },
}

type Maker = (course: Course, entries: Entry[]) => Promise<CourseLesson> | CourseLesson

const talk =
  (name: string): Maker =>
  async (course) => {
    const { seconds, audio } = await recordLesson(course, name)
    return {
      ...LESSONS[name],
      content: { audio: { ...audio, audioSeconds: seconds } },
      counts: { audioSeconds: seconds },
    }
  }

const quiz =
  ({ title, description, picture, words, questions }: (typeof QUIZZES)[string]): Maker =>
  (course, entries) => ({
    title,
    picture,
    content: {
      exercise: {
        title: titleMap(title),
        description: textMap(description),
        thumbnail: storePicture(`${course.language}/${course.title}`, picture, 500),
        content: [
          ...words.map(([type, key]) => ({ type, word: idOf(entries, key) })),
          ...questions.map(({ question, answers }) => {
            const [answer, ...distractors] = answers[course.code]
            return {
              type: 'MC_QUESTION_CHOOSE_ANSWER',
              question: textMap(question),
              answer: { default: answer },
              distractors: distractors.map((text) => ({ default: text })),
            }
          }),
        ],
      },
    },
    counts: { exercises: 1 },
  })

const makers: Record<string, Maker> = {
  cafe: talk('cafe'),
  bedside: talk('bedside'),
  menu: quiz(QUIZZES.menu),
  replies: quiz(QUIZZES.replies),

  family: ({ code }) => ({
    title: FAMILY,
    picture: 'group:man,woman,boy',
    content: { video: { ...describeFilm(code), videoSeconds: filmSeconds(code) } },
    counts: { videoSeconds: filmSeconds(code) },
  }),

  breakfast: ({ language, title, code }) => ({
    title: BREAKFASTS[code].title,
    picture: BREAKFASTS[code].picture,
    content: {
      article: {
        description: textMap(BREAKFAST_DESCRIPTION),
        content: BREAKFASTS[code].paragraphs.flatMap(({ text, picture }, index) => [
          { id: `text${index}`, text },
          ...(picture ? [{ id: `picture${index}`, image: storePicture(`${language}/${title}`, picture, 960) }] : []),
        ]),
      },
    },
    counts: { articles: 1 },
  }),
}

export const makeLesson = (name: string, course: Course, entries: Entry[]) => makers[name](course, entries)

function idOf(entries: Entry[], key: string): string {
  const entry = entries.find(({ word }) => word.key === key)
  if (!entry) throw new Error(`The course has no "${key}"`)
  return String(entry.row.ID)
}

/** 400 pixels high. */
const storePicture = (folder: string, picture: string, width: number) =>
  store(
    `Images/Lessons/${folder}/${picture}.png`,
    png(tile(picture, 1), width, 400, `${16 - width / 25} 0 ${width / 12.5} 32`),
  )
