/** A course of the user's own dictionary words has its owner in front of its title: "__owner__Personal". */
export const isPersonalCourse = (title: string) => title.includes('__')

/** The title on the device of a course that is called `title` in its owner's dictionary. */
export const personalTitle = (firebaseId: string, title: string) => `__${firebaseId}__${title}`

/** The title without its owner. */
export const cleanCourseTitle = (title: string) => title.replace(/__[^_]*__/g, '')
