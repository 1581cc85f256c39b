// Phones keep the focus themselves.
export {}
