import type { ApplicationStore } from '../ApplicationStore'
import { type Navigation, navigateToMatchStack } from '../navigationRef'

/** What code that isn't a screen asks of the screens. */
export const screenOperations = {
  // Screens that others can ask to draw themselves anew, one operation for each name

  addRerenderHandler(this: ApplicationStore, name: string, handler: (value: unknown) => void): void {
    this.rerenderHandler.set(name, handler)
  },

  removeRerenderHandler(this: ApplicationStore, name: string): void {
    this.rerenderHandler.delete(name)
  },

  triggerRerenderEvent(this: ApplicationStore, name: string, value?: unknown): void {
    this.rerenderHandler.get(name)?.(value)
  },

  // The number at the feed's tab

  setNotificationBadgeRenderer(this: ApplicationStore): void {
    this.stateContainer.subscribe(() => this.handleStateContainerChange())
  },

  handleStateContainerChange(this: ApplicationStore): void {
    const { generalNotifications, sponsorNotifications } = this.stateContainer.getState().ticker
    const count = generalNotifications.length + sponsorNotifications.length
    // This runs after every action, and each assignment notifies all subscribers.
    if (count !== this.notifications) this.notifications = count
  },

  setNavigationObjectToStore(this: ApplicationStore, navigation: Navigation): void {
    this.navigation = navigation
  },

  navigateToMatch(
    this: ApplicationStore,
    matchID: string,
    eventPairKey: string,
    navigatedFrom: string | null = null,
    setNewRankChallenge: (() => void) | null = null,
  ): void {
    if (this.navigation)
      navigateToMatchStack(this.navigation, { matchID, eventPairKey, navigatedFrom, setNewRankChallenge })
    else
      this.logger.logWarning(
        new Error('No navigation object present in application store.'),
        'NO_NAVIGATION_OBJECT_IN_STORE',
      )
  },
}
