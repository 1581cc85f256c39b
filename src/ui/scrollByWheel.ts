// Phones have no wheel.
export {}
