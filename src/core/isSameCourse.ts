interface Named {
  getLanguage(): string
  getTitle(): string
}

/** Records of a course differ: the user's has its points, the catalogue's what it offers. */
export const isSameCourse = (course: Named, other?: Named): boolean =>
  course.getLanguage() === other?.getLanguage() && course.getTitle() === other.getTitle()
