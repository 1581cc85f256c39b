/** A picture as high as its place, and at most a third wider: a square one loses up to a quarter of its height. */
export const nearlySquare = (maxWidth: number) => ({ height: '100%', aspectRatio: 4 / 3, maxWidth }) as const
