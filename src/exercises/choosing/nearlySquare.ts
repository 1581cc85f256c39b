/** A picture as high as its place, and never wider than high: a square one is shown whole, or loses little at its sides. */
export const nearlySquare = (maxWidth: number) => ({ height: '100%', aspectRatio: 1, maxWidth }) as const
