import type { Screens } from '#/core/routes'

declare module '#/core/routes' {
  interface ScreenParameters {
    AsyncRaceMatch: {
      matchID: string
      /** Of the events that tell both players of the match. */
      eventPairKey: string
      /** The route that the result goes back to. */
      navigatedFrom?: string | null
      /** The screen from which an old result was opened, and to which it returns. Other matches lead to the overview. */
      shownIn?: { name: string; params?: object }
      /** Called when the match is left. */
      setNewRankChallenge?: (() => void) | null
    }
  }
}

export const matchScreens = {
  AsyncRaceMatch: () => import('./screen/AsyncRaceMatch').then((module) => module.AsyncRaceMatch),
} satisfies Screens
