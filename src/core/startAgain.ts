import type { ApplicationStore } from './ApplicationStore'
import { type Navigation, START_SCREEN } from './navigationRef'

/** The app starts again with the user as they are now. */
export function startAgain(store: ApplicationStore, navigation: Navigation): void {
  // An earlier logout would let the start wait for a choice.
  store.isFirstLoad = true
  navigation.navigate('StartStack', { screen: START_SCREEN })
}
