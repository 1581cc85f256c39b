// A browser's navigators do without it.
export {}
