/** What a course can have as its category, and the heading below which newcomers find it. Without one it has no place there. */
export const COURSE_CATEGORIES = [
  ['beginner', 'LANGUAGE_PICKER__BEGINNER'],
  ['advanced', 'LANGUAGE_PICKER__ADVANCED'],
  ['topics', 'LANGUAGE_PICKER__ADVANCED_TOPICS'],
  ['business', 'LANGUAGE_PICKER__BUSINESS'],
] as const
