/** The categories of courses, with their headings in the course picker. It lists no others, except a recommended one. */
export const COURSE_CATEGORIES = [
  ['beginner', 'LANGUAGE_PICKER__BEGINNER'],
  ['advanced', 'LANGUAGE_PICKER__ADVANCED'],
  ['topics', 'LANGUAGE_PICKER__ADVANCED_TOPICS'],
  ['business', 'LANGUAGE_PICKER__BUSINESS'],
] as const
