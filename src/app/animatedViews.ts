// Phones need no mending.
export {}
