// The outline of a tail: a ball that rolls along a curve and grows and shrinks on its way.

import { rounded } from './rounded.ts'

/** x, y and radius. */
export type Ball = readonly [number, number, number]

/** Balls close to each other on a smooth curve through the given ones. */
export function roll(balls: readonly Ball[], steps = 9): Ball[] {
  const near = (i: number) => balls[Math.max(0, Math.min(balls.length - 1, i))]
  const result: Ball[] = []
  for (let i = 0; i < balls.length - 1; i++) {
    for (let step = 0; step < steps; step++) {
      const t = step / steps
      const blend = (axis: 0 | 1 | 2) => {
        const [a, b, c, d] = [near(i - 1)[axis], near(i)[axis], near(i + 1)[axis], near(i + 2)[axis]]
        return b + 0.5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)))
      }
      result.push([blend(0), blend(1), blend(2)])
    }
  }
  return [...result, balls[balls.length - 1]]
}

/** The outline around all balls, as path data. */
export function hull(balls: readonly Ball[]): string {
  const last = balls.length - 1
  const heading = (i: number) => {
    const [from, to] = [balls[Math.max(0, i - 1)], balls[Math.min(last, i + 1)]]
    return Math.atan2(to[1] - from[1], to[0] - from[0])
  }
  const rim = ([x, y, r]: Ball, angle: number) => [x + Math.cos(angle) * r, y + Math.sin(angle) * r] as const
  const cap = (i: number, angle: number) => [-60, -30, 0, 30, 60].map((a) => rim(balls[i], angle + (a * Math.PI) / 180))
  const points = [
    ...balls.map((ball, i) => rim(ball, heading(i) - Math.PI / 2)),
    ...cap(last, heading(last)),
    ...balls.map((ball, i) => rim(ball, heading(i) + Math.PI / 2)).reverse(),
    ...cap(0, heading(0) + Math.PI),
  ].filter(([x, y]) => balls.every(([bx, by, r]) => Math.hypot(x - bx, y - by) > r - 0.6))
  const middle = (a: readonly [number, number], b: readonly [number, number]) =>
    `${((a[0] + b[0]) / 2).toFixed(1)} ${((a[1] + b[1]) / 2).toFixed(1)}`
  const curves = points.map(
    (point, i) => `Q${point[0].toFixed(1)} ${point[1].toFixed(1)} ${middle(point, points[(i + 1) % points.length])}`,
  )
  return `M${middle(points[points.length - 1], points[0])}${curves.join('')}Z`
}

/** An outline with fur standing on end: one tip beside each ball. */
export function bristles(balls: readonly Ball[]): string {
  const side = (sign: -1 | 1) =>
    balls.slice(0, -1).flatMap(([x, y, r], i) => {
      const [nextX, nextY, nextR] = balls[i + 1]
      const angle = Math.atan2(nextY - y, nextX - x) + (sign * Math.PI) / 2
      const rim = (px: number, py: number, pr: number) =>
        [px + Math.cos(angle) * pr, py + Math.sin(angle) * pr] as const
      return [rim((x + nextX) / 2, (y + nextY) / 2, ((r + nextR) / 2) * 0.8), rim(nextX, nextY, nextR * 1.08)]
    })
  const [startX, startY] = balls[0]
  return rounded([[startX, startY], ...side(-1), ...side(1).reverse()], 5)
}
