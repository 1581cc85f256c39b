import { readFileSync } from 'node:fs'
import type { Entry } from './courseFiles.mts'
import { COURSES, courseKey } from './courses.mts'

interface Tables {
  themes: Record<string, string>
  /** Course language → theme and levels: "Hotel A1 A2" are the courses HotelA1 and HotelA2. */
  courses: Record<string, string[]>
}

type Topics = Record<string, { Items: number; Ordering: number }>

const tables: Tables = JSON.parse(readFileSync(new URL('tables/topics.json', import.meta.url), 'utf8'))

/** These list each topic twice, by number and by name. */
const DOUBLED = ['Vocabulary']

/** The topics of each course that is divided into topics, also of those that are not on offer at present. */
export function countTopics(words: Record<string, Entry[]>): Record<string, Topics | number> {
  const courses: Record<string, Topics> = {}
  for (const course of COURSES.filter(({ inTopics }) => inTopics)) {
    courses[courseKey(course)] = Object.fromEntries(
      course.topics.map((topic, index) => [
        topic.title.en.replace(/[^A-Za-z0-9]/g, ''),
        { Items: words[courseKey(course)].filter((entry) => entry.topic === topic).length, Ordering: index + 1 },
      ]),
    )
  }
  for (const [language, themes] of Object.entries(tables.courses)) {
    for (const [theme, ...levels] of themes.map((line) => line.split(' ')))
      for (const level of levels) courses[language + theme + level] = topicsOf(theme)
  }
  return { ...courses, Version: 91 }
}

function topicsOf(theme: string): Topics {
  const topics: Topics = {}
  tables.themes[theme].split(' ').forEach((name, index) => {
    const topic = { Items: 18 + ((index * 7 + name.length) % 25), Ordering: index + 1 }
    if (DOUBLED.includes(theme)) topics[`Topic${index + 1}`] = topic
    topics[name] = topic
  })
  return topics
}
