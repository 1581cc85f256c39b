// Phones see to it themselves.
export {}
