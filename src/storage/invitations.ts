import { AppConfig } from '#/core/AppConfig'
import type { UserModel } from '#/core/records/UserModel'
import type { Friend } from '#/core/untrusted'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { COLUMNS, userDatabase } from './schema'

const { TABLE_NAME_INVITATIONS } = AppConfig

/** What the link told when it was opened; the last three only in a friend's link. */
interface InvitationData {
  eventPairKey?: string
  friendData?: Friend
  friendUserId?: string
  matchInvite?: unknown
}

export interface InvitationRow {
  ID: number
  Type: string
  Identifier: string
  Data: InvitationData
}

/** What others have invited the user to, as long as it waits for a sign-up. */
export const invitations = {
  async addInvitation(
    this: LocalDatabaseService,
    user: UserModel,
    type: string,
    identifier: string,
    data: InvitationData = {},
  ): Promise<void> {
    await this.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => {
      store.createTable(TABLE_NAME_INVITATIONS, COLUMNS.INVITATIONS)
      store.insert(TABLE_NAME_INVITATIONS, { Type: type, Identifier: identifier, Data: data })
    })
  },

  async getInvitations(this: LocalDatabaseService, user: UserModel): Promise<InvitationRow[]> {
    const database = userDatabase(user.getId())
    await this.databaseConnector.createTable(database, TABLE_NAME_INVITATIONS, COLUMNS.INVITATIONS)
    return this.databaseConnector.queryTable<InvitationRow>(database, TABLE_NAME_INVITATIONS)
  },

  clearInvitations(this: LocalDatabaseService, user: UserModel): Promise<void> {
    return this.databaseConnector.dropTable(userDatabase(user.getId()), TABLE_NAME_INVITATIONS)
  },
}
