/** A picture as high as its place and hardly wider than high: little of it is cut off, whatever room there is. */
export const nearlySquare = (maxWidth: number) => ({ height: '100%', aspectRatio: 1.1, maxWidth }) as const
