import { TargetLanguageModel } from '#/core/records/TargetLanguageModel'
import { findLinkedCourse, readLinkedCourse } from './linkedCourse'

const course = (language: string, title: string, category = 'beginner') =>
  TargetLanguageModel.createFromObject({ language, title, category, available: title === 'Withdrawn' ? [] : ['en'] })

const all = ['Beginner', 'Intermediate', 'PIM']

test.each([
  ['the course itself', 'B2', [...all, 'B1', 'B2'], 'B2'],
  ['the course one level below B2', 'B2', [...all, 'B1'], 'B1'],
  ['the course one level below B1', 'B1', all, 'PIM'],
  ['the course two levels below B2', 'B2', all, 'PIM'],
  ['an advanced course', 'B2', ['Beginner', 'Intermediate', 'Travel'], 'Travel'],
  ['any course of the language', 'A1', ['Beginner', 'Travel'], 'Beginner'],
  ['no course that was withdrawn', 'Withdrawn', ['Withdrawn', 'Travel'], 'Travel'],
  ['no course of another language', 'Beginner', [], undefined],
])('findLinkedCourse returns %s', (_, title, titles, found) => {
  const courses = titles.map((each) => course('English', each, each === 'Travel' ? 'advanced' : undefined))
  const linked = findLinkedCourse([course('Deutsch', title), ...courses], { language: 'English', title })
  expect(linked?.getTitle()).toBe(found)
})

test.each(['', 'a/b', '..', 'a\\b', 'a#b', '$a', 'a[0]', 'a\n'])('a link can’t name the course "%s"', (text) => {
  expect(readLinkedCourse({ language: 'English', title: text })).toBeNull()
  expect(readLinkedCourse({ language: text, title: 'Beginner' })).toBeNull()
  expect(readLinkedCourse({ language: 'English', title: 'Beginner' })).not.toBeNull()
})
