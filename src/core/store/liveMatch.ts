import type { ApplicationStore } from '../ApplicationStore'

/** Where the user is in a live match, so that invitations come at the right moment. */
export const liveMatchOperations = {
  setInMatchInviteHandler(this: ApplicationStore, handler: () => void): void {
    this.inMatchInviteHandler = handler
  },

  removeInMatchInviteHandler(this: ApplicationStore): void {
    this.inMatchInviteHandler = () => {}
  },

  setRefreshMatchInviteFunction(this: ApplicationStore, refresh: () => void): void {
    this._refreshMatchInvites = refresh
  },

  callRefreshMatchInviteFunction(this: ApplicationStore): void {
    if (this._popupOpen) this._refreshMatchInvites()
  },

  setPopupOpen(this: ApplicationStore, isOpen: boolean): void {
    this._popupOpen = isOpen
  },

  setInMatchCenter(this: ApplicationStore, isInMatchCenter: boolean): void {
    this._inMatchCenter = isInMatchCenter
  },

  setRunningMatchId(this: ApplicationStore, id: string): void {
    this._runningMatchId = id
    // The other player may have been there first.
    this.removeInvitesToRunningMatch()
  },

  clearRunningMatchId(this: ApplicationStore): void {
    this._runningMatchId = ''
  },
}
