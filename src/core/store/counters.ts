import type { ApplicationStore } from '../ApplicationStore'

/** What the user has reached, for screens that show it at once. */
export const counterOperations = {
  setPlayingTime(this: ApplicationStore, value: number): void {
    this.playingTime = value
  },

  setScore(this: ApplicationStore, value: number): void {
    this.score = value
  },

  addScore(this: ApplicationStore, points: number): void {
    this.score += points
  },

  setTotalSessionCount(this: ApplicationStore, value: number): void {
    this.totalSessionCount = value
  },

  incrementTotalSessionCount(this: ApplicationStore): void {
    this.totalSessionCount++
  },
}
