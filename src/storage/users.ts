import { midnight } from '#/basics/midnight'
import { AppConfig } from '#/core/AppConfig'
import { EncryptionHelper } from '#/core/EncryptionHelper'
import { ErrorConstants } from '#/core/ErrorConstants'
import { ErrorModel } from '#/core/ErrorModel'
import { SettingsModel } from '#/core/records/SettingsModel'
import { StatisticsModel } from '#/core/records/StatisticsModel'
import { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { type Password, UserModel } from '#/core/records/UserModel'
import { readWindowValue } from '#/platform/ownWindow'
import { listKeys, removeEntries } from './entries'
import { checkTable } from './LocalDatabaseConnector'
import type { LocalDatabaseService } from './LocalDatabaseService'
import { replaceRows } from './replaceRows'
import { COLUMNS, userDatabase } from './schema'
import type { Fields } from './sync/merge'
import { agreedProfile, changedProfile, type UserRow } from './sync/profile'
import { newSyncBase, readSyncBase, writeSyncBase } from './sync/syncBase'
import type { DayRow } from './sync/userData'
import { isDamage, type TableStore } from './TableStore'
import { copyValue, type Query } from './table'

const {
  DB_NAME_DELETED_EVENTS,
  DB_NAME_EVENTS,
  DB_NAME_MAIN,
  DB_NAME_USER,
  MILLISECONDS_IN_DAY,
  TABLE_NAME_SESSIONS,
  TABLE_NAME_SETTINGS,
  TABLE_NAME_STATISTICS,
  TABLE_NAME_USER,
  TABLE_NAME_USER_LANGUAGES,
} = AppConfig

/** What `updateUser` writes. Reviews of the app have an operation of their own. */
const ALWAYS = [
  ...['Name', 'Character', 'Gender', 'FirebaseId', 'Provider', 'Locale'],
  ...['OnboardingCompleted', 'AcceptedOptInInfo', 'OnboardingTimestamp'],
]
const WHEN_GIVEN = [
  ...['Stickers', 'EmojiName', 'DeviceCountry', 'QuorvoLeague', 'QuorvoLeaguePoints'],
  ...['Introductions', 'MilestonesReached'],
]

interface StoredUser extends UserRow {
  Mail: string | null
  Password: Password | null
  Active: boolean | null
  /** False only while onboarding is going on; a user from the back end may lack it. */
  OnboardingCompleted: boolean | null
}

interface CourseRow {
  ID: number
  Language: string
  Title: string
}

const noUser = () => ErrorModel.createFromParams(2200, 'No user found')

const isPlaceholder = (row: Readonly<StoredUser>) => row.OnboardingCompleted === false

/** With mail and password, unless the device has lost the key to them: then the user is asked to sign in. */
async function toUser({ logger }: LocalDatabaseService, row: object): Promise<UserModel> {
  const user = UserModel.createFromObject(row)
  await EncryptionHelper.addCredentialsToUser(user).catch((error) => logger.logWarning(error))
  return user
}

/** The highest id of all users whose databases lie on the device, also if a damaged table has lost them. */
async function highestKnownId(): Promise<number> {
  const own = new RegExp(`^${DB_NAME_USER}(\\d+)`)
  return Math.max(0, ...(await listKeys()).map((key) => Number(own.exec(key)?.[1] ?? 0)))
}

/** The row with changed fields. It remembers what they were, as the cloud still has them. */
function changeFields(row: StoredUser, changes: object): StoredUser {
  const Agreed = row.Agreed ?? { account: row.FirebaseId, profile: agreedProfile(row) }
  return { ...row, ...changes, Agreed }
}

/** Changes the table of users. Rejects when the user isn't in it. */
function changeUsers(
  { databaseConnector }: LocalDatabaseService,
  userId: number,
  query: Query<StoredUser>,
  change: (row: StoredUser) => object,
): Promise<void> {
  return databaseConnector.changeDatabase(DB_NAME_MAIN, (store) => {
    checkTable(store, TABLE_NAME_USER)
    if (store.look<StoredUser>(TABLE_NAME_USER, { ID: userId }).length === 0) throw noUser()
    store.update(TABLE_NAME_USER, query, change)
  })
}

async function findUser(service: LocalDatabaseService, query: Query<StoredUser>): Promise<UserModel | null> {
  const [row] = await service.databaseConnector.queryTable(DB_NAME_MAIN, TABLE_NAME_USER, { query, limit: 1 })
  return row ? toUser(service, row) : null
}

async function getKnownUser(service: LocalDatabaseService, query: Query<StoredUser>): Promise<UserModel> {
  const user = await findUser(service, query)
  if (!user) throw noUser()
  return user
}

/** The people who use the app on this device, and their courses. */
export const users = {
  /**
   * Deletes users who never finished onboarding, and returns the others. Active is the user of this window, in a new
   * one the latest user of the device.
   */
  async getUsers(this: LocalDatabaseService): Promise<UserModel[]> {
    const found: UserModel[] = []
    try {
      const rows = await this.databaseConnector.queryTable<StoredUser>(DB_NAME_MAIN, TABLE_NAME_USER)
      const windowUser = readWindowValue('learner')
      // After a loss of all data, the user may have another id, but the same account.
      const windowRow =
        windowUser &&
        rows.find((row) => (windowUser.account ? row.FirebaseId === windowUser.account : row.ID === windowUser.id))
      for (const row of rows)
        if (!isPlaceholder(row)) found.push(await toUser(this, windowRow ? { ...row, Active: row === windowRow } : row))
      if (found.length < rows.length) await this.clearUsersTable()
    } catch (error) {
      this.logger.logWarning(error)
    }
    return found
  },

  async getUsersObjects(this: LocalDatabaseService): Promise<StoredUser[]> {
    let rows: StoredUser[] = []
    try {
      rows = await this.databaseConnector.queryTable<StoredUser>(DB_NAME_MAIN, TABLE_NAME_USER)
      await EncryptionHelper.addCredentialsToUsersObjects(rows)
    } catch (error) {
      this.logger.logWarning(error)
    }
    return rows
  },

  clearUsersTable(this: LocalDatabaseService): Promise<void> {
    return this.databaseConnector.changeDatabase(DB_NAME_MAIN, (store) => {
      store.createTable(TABLE_NAME_USER, COLUMNS.USERS)
      store.deleteRows<StoredUser>(TABLE_NAME_USER, isPlaceholder)
    })
  },

  /** Rows of early versions still hold mail and password. */
  async encryptCredentialsInitially(this: LocalDatabaseService): Promise<void> {
    const hasCredentials = (row: Readonly<StoredUser>) => Boolean(row.Mail && row.Password)
    const rows = await this.databaseConnector.queryTable(DB_NAME_MAIN, TABLE_NAME_USER, { query: hasCredentials })
    if (rows.length === 0) return
    for (const row of rows) await EncryptionHelper.encryptUserCredentialsFromModel(UserModel.createFromObject(row))
    await this.databaseConnector.updateTable(DB_NAME_MAIN, TABLE_NAME_USER, hasCredentials, (row) => ({
      ...row,
      Mail: '',
      Password: '',
    }))
  },

  /** On a device without users, ids begin with `firstId`. */
  async createNewUser(this: LocalDatabaseService, user: UserModel, firstId = 1): Promise<UserModel> {
    await EncryptionHelper.encryptUserCredentialsFromModel(UserModel.getByValue(user))
    const row = { ...UserModel.serializeWithoutId(user), Mail: '', Password: '' }
    const account = user.getFirebaseId() ? { FirebaseId: user.getFirebaseId() } : undefined
    const create = async (store: TableStore) => {
      // After a damage, the others' progress is still there: a new user must not get one of their ids.
      const ID = store.tableExists(TABLE_NAME_USER) ? undefined : Math.max((await highestKnownId()) + 1, firstId)
      store.createTable(TABLE_NAME_USER, COLUMNS.USERS)
      // Two windows may bring the same learner at once.
      if (!account || store.look(TABLE_NAME_USER, account).length === 0) store.insert(TABLE_NAME_USER, { ...row, ID })
      return store.queryAll(TABLE_NAME_USER, { query: account, sort: [['ID', 'DESC']], limit: 1 })[0]
    }
    const created = await this.databaseConnector.changeDatabase(DB_NAME_MAIN, create, { replacesDamaged: true })
    if (!created) throw new Error(ErrorConstants.LOCAL_DATABASE.COULD_NOT_CREATE_LOCAL_USER.Message)
    return toUser(this, created)
  },

  /** What a new user needs before the first course. Leaves alone what is there. */
  createUserTablesWithoutUserLanguage(this: LocalDatabaseService, user: UserModel): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => {
      store.createTable(TABLE_NAME_USER_LANGUAGES, COLUMNS.USER_LANGUAGES)
      store.createTable(TABLE_NAME_SETTINGS, COLUMNS.SETTINGS)
      store.createTable(TABLE_NAME_STATISTICS, COLUMNS.STATISTICS)
      const settings = SettingsModel.serialize(SettingsModel.createDefaultSettings())
      const statistics = StatisticsModel.serialize(StatisticsModel.createDefaultStatistics())
      if (!store.hasRow(TABLE_NAME_SETTINGS, settings)) store.insert(TABLE_NAME_SETTINGS, settings)
      if (!store.hasRow(TABLE_NAME_STATISTICS, statistics)) store.insert(TABLE_NAME_STATISTICS, statistics)
      if (!readSyncBase(store)) writeSyncBase(store, newSyncBase(user.getFirebaseId(), { Beginning: true }))
    })
  },

  getActiveUser(this: LocalDatabaseService): Promise<UserModel> {
    return getKnownUser(this, { Active: true })
  },

  getUser(this: LocalDatabaseService, userId: number): Promise<UserModel> {
    return getKnownUser(this, { ID: userId })
  },

  /** Rejects when another window has deleted the user: nothing may be written for them any more. */
  async checkUser(this: LocalDatabaseService, userId: number): Promise<void> {
    const store = await this.databaseConnector.openDatabase(userDatabase(userId))
    if (!store.tableExists(TABLE_NAME_USER_LANGUAGES)) throw noUser()
  },

  /** Null also when the table is damaged: a login then creates the user anew. */
  getUserByFirebaseId(this: LocalDatabaseService, firebaseId: string): Promise<UserModel | null> {
    return findUser(this, { FirebaseId: firebaseId }).catch((error) => {
      if (!isDamage(error)) throw error
      return null
    })
  },

  async activateUser(this: LocalDatabaseService, user: UserModel): Promise<UserModel> {
    await changeUsers(this, user.getId(), {}, (row) => ({ ...row, Active: row.ID === user.getId() }))
    user.setActive(true)
    return user
  },

  deactivateUsers(this: LocalDatabaseService): Promise<void> {
    return this.databaseConnector.updateTable(DB_NAME_MAIN, TABLE_NAME_USER, {}, (row) => ({ ...row, Active: false }))
  },

  async updateUser(this: LocalDatabaseService, user: UserModel): Promise<void> {
    await EncryptionHelper.encryptUserCredentialsFromModel(UserModel.getByValue(user))
    const stored: Record<string, unknown> = UserModel.serialize(user)
    const given = WHEN_GIVEN.filter((field) => stored[field] != null)
    const changes = Object.fromEntries([...ALWAYS, ...given].map((field) => [field, stored[field]]))
    await changeUsers(this, user.getId(), { ID: user.getId() }, (row) => changeFields(row, changes))
  },

  /** Applies a change to the newest record, and returns it. Other changes made meanwhile stay. */
  async changeUser(this: LocalDatabaseService, userId: number, change: (user: UserModel) => void): Promise<UserModel> {
    await changeUsers(this, userId, { ID: userId }, (row) => {
      const user = UserModel.createFromObject(row)
      const before: Fields = copyValue(UserModel.serialize(user))
      change(user)
      return changeFields(row, changedProfile(before, UserModel.serialize(user)))
    })
    return this.getUser(userId)
  },

  /** Removes all databases of a user, also those of courses that the user has given up, and the words of own courses. */
  async deleteUser(this: LocalDatabaseService, userId: number): Promise<void> {
    const user = await this.getUser(userId)
    const names = [DB_NAME_USER, DB_NAME_EVENTS, DB_NAME_DELETED_EVENTS].join('|')
    // Another digit would make it the number of another user.
    const isOwn = new RegExp(`^(${names})${userId}(?!\\d)`)
    await removeEntries((await listKeys()).filter((key) => isOwn.test(key)))
    await this.forgetWaiting(userId)
    const account = user.getFirebaseId()
    if (account) {
      await this.removeOwnCourses(account)
      await EncryptionHelper.resetUserCredentials(account)
    }
    // Last, so that a second try can finish the work.
    await this.databaseConnector.deleteTableRows(DB_NAME_MAIN, TABLE_NAME_USER, { ID: userId })
  },

  async addUserLanguage(this: LocalDatabaseService, user: UserModel, language: string, title: string): Promise<void> {
    const today = midnight()
    const course = { Language: language, Title: title }
    await this.databaseConnector.changeDatabase(userDatabase(user.getId()), (store) => {
      store.createTable(TABLE_NAME_USER_LANGUAGES, COLUMNS.USER_LANGUAGES)
      store.createTable(TABLE_NAME_SESSIONS, COLUMNS.SESSIONS)
      if (store.look(TABLE_NAME_USER_LANGUAGES, course).length > 0) return
      store.insert(TABLE_NAME_USER_LANGUAGES, { ...course, SessionCount: 0, NewSetsCount: 0 })
      // A course that the user had before still has its days.
      const known = new Set(store.look<DayRow>(TABLE_NAME_SESSIONS, course).map((day) => day.Date))
      for (let daysAgo = 0; daysAgo <= 10; daysAgo++) {
        const day = { ...course, Date: today - daysAgo * MILLISECONDS_IN_DAY }
        if (!known.has(day.Date)) store.insert(TABLE_NAME_SESSIONS, { ...day, SessionCount: 1, IsGiven: true })
      }
    })
  },

  /** In the order in which they were added. Rows that repeat a course are removed. */
  async getUserLanguages(this: LocalDatabaseService, user: UserModel): Promise<UserLanguageModel[]> {
    const database = userDatabase(user.getId())
    const rows = await this.databaseConnector.queryTable<CourseRow>(database, TABLE_NAME_USER_LANGUAGES)
    const isFirst = (row: CourseRow) =>
      row === rows.find(({ Language, Title }) => Language === row.Language && Title === row.Title)
    const courses = rows.filter(isFirst)
    if (courses.length < rows.length) {
      const keptIds = new Set(courses.map(({ ID }) => ID))
      const repeatedIds = new Set(rows.map(({ ID }) => ID).filter((id) => !keptIds.has(id)))
      await this.databaseConnector.deleteTableRows(database, TABLE_NAME_USER_LANGUAGES, ({ ID }) => repeatedIds.has(ID))
    }
    return UserLanguageModel.createMultipleFromObject(courses)
  },

  async getUserLanguageByLanguageAndTitle(
    this: LocalDatabaseService,
    user: UserModel,
    language: string,
    title: string,
  ): Promise<UserLanguageModel | undefined> {
    const query = { Language: language, Title: title }
    const rows = await this.databaseConnector.queryTable(userDatabase(user.getId()), TABLE_NAME_USER_LANGUAGES, {
      query,
    })
    return UserLanguageModel.createMultipleFromObject(rows)[0]
  },

  async userLanguageExists(
    this: LocalDatabaseService,
    user: UserModel,
    language: string,
    title: string,
  ): Promise<boolean> {
    return (await this.getUserLanguageByLanguageAndTitle(user, language, title)) !== undefined
  },

  saveUserLanguages(
    this: LocalDatabaseService,
    userId: number,
    courses: readonly UserLanguageModel[] | null | undefined,
  ): Promise<void> {
    return this.databaseConnector.changeDatabase(userDatabase(userId), (store) => {
      store.createTable(TABLE_NAME_USER_LANGUAGES, COLUMNS.USER_LANGUAGES)
      if (!courses) return
      replaceRows(
        store,
        TABLE_NAME_USER_LANGUAGES,
        COLUMNS.USER_LANGUAGES,
        UserLanguageModel.serializeMultiple(courses),
      )
    })
  },

  /** The learner's progress in the course stays on the device. */
  async deleteUserLanguage(this: LocalDatabaseService, userId: number, language: string, title: string): Promise<void> {
    await this.databaseConnector.deleteTableRows(userDatabase(userId), TABLE_NAME_USER_LANGUAGES, {
      Language: language,
      Title: title,
    })
  },
}
