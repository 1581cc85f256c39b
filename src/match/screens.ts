import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    AsyncRaceMatch: {
      matchID: string
      /** Of the events that tell both players of the match. */
      eventPairKey: string
      /** The route that the result goes back to. */
      navigatedFrom?: string | null
      /** Where an old result was opened. All other matches lead to the overview. */
      shownIn?: { name: string; params?: object }
      /** Called when the match is left. */
      setNewRankChallenge?: (() => void) | null
    }
  }
}

export const matchScreens = {
  AsyncRaceMatch: () => import('./screen/AsyncRaceMatch').then((module) => module.AsyncRaceMatch),
} satisfies Screens
