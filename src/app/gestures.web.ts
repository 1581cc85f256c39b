// A browser's navigators don't need it.
export {}
