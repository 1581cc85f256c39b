interface Named {
  getLanguage(): string
  getTitle(): string
}

/** Whether two records are of the same course, one of them perhaps the user's and the other the catalogue's. */
export const isSameCourse = (course: Named, other?: Named): boolean =>
  course.getLanguage() === other?.getLanguage() && course.getTitle() === other.getTitle()
