// Phones do it by themselves.
export {}
