/** What every course of own words is called in its owner's dictionary. */
export const PERSONAL = 'Personal'

/** A course of the user's own dictionary words has its owner in front of its title: "__owner__Personal". */
export const isPersonalCourse = (title: string) => title.includes('__')

/** The title on the device of a course that is called `title` in its owner's dictionary. */
export const personalTitle = (firebaseId: string, title: string) => `__${firebaseId}__${title}`

/** The account that such a course belongs to. */
export const ownerOfCourse = (title: string) => /^__([^_]+)__/.exec(title)?.[1]

/** The title without its owner. */
export const cleanCourseTitle = (title: string) => title.replace(/__[^_]*__/g, '')
