/** A course of the user's own dictionary words has its owner in front of its title: "__owner__Personal". */
export const isPersonalCourse = (title: string) => title.includes('__')

/** The title without its owner. */
export const cleanCourseTitle = (title: string) => title.replace(/__[^_]*__/g, '')
