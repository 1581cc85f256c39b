/** A polygon whose corners are round: each side is a straight line, each corner a curve. */
export function rounded(corners: readonly (readonly [number, number])[], radius: number): string {
  const towards = ([ax, ay]: readonly [number, number], [bx, by]: readonly [number, number]) => {
    const share = Math.min(0.5, radius / Math.hypot(bx - ax, by - ay))
    return `${(ax + (bx - ax) * share).toFixed(2)} ${(ay + (by - ay) * share).toFixed(2)}`
  }
  const near = (i: number) => corners[(i + corners.length) % corners.length]
  const parts = corners.map((corner, i) => {
    const start = `${i ? 'L' : 'M'}${towards(corner, near(i - 1))}`
    return `${start}Q${corner[0].toFixed(2)} ${corner[1].toFixed(2)} ${towards(corner, near(i + 1))}`
  })
  return `${parts.join('')}Z`
}
