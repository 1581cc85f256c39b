/*
 * Puts a `cloud` object on the window that takes an account through registration and recovery,
 * while the page itself shows a single word. `onboard` registers the account, fills the local
 * database and then saves the learner to the cloud; `restore` signs in with the same mail and
 * password, fetches the learner and reads courses and score from the local database. All local
 * work goes through one shared database service, while the cloud services are created per call for
 * the user in question.
 */
import { AppRegistry, Text } from 'react-native'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import * as files from '#/platform/files'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

const logger = new Logger()
const local = new LocalDatabaseService(logger)

/** What learners do with the cloud, for the test to call. */
export const cloud = {
  async onboard(mail: string, password: string) {
    const user = new UserModel()
    user.setMail(mail)
    user.setPassword(password)
    // The uid has to be on the user before `createNewUser` takes it, since the id returned at the
    // end is read from the stored user.
    user.setFirebaseId((await new FirebaseDatabaseService(user, logger).registerWithMail(mail, password)).uid)
    const stored = await local.createNewUser(user)
    await local.createUserTablesWithoutUserLanguage(stored)
    await local.addUserLanguage(stored, 'English', 'B1')
    await local.finishLesson(stored, 'lesson', 12)
    // Comes last, when the course and the finished lesson are already in the local database.
    await new FirebaseDatabaseService(stored, logger).saveUserInitial(stored)
    return stored.getFirebaseId()
  },

  /** The account that the browser remembers. */
  getAccount: async () => (await new FirebaseDatabaseService(new UserModel(), logger).getCurrentUser())?.uid,

  async restore(mail: string, password: string) {
    const user = new UserModel()
    user.setMail(mail)
    user.setPassword(password)
    const service = new FirebaseDatabaseService(user, logger)
    const restored = await service.getUserComplete((await service.signInWithMail(mail, password)).uid)
    return {
      courses: (await local.getUserLanguages(restored)).map((course) => `${course.getLanguage()} ${course.getTitle()}`),
      score: (await local.getStatistics(restored.getId())).getScore(),
    }
  },

  files,
  storage: new FirebaseStorageService(),
}

Object.assign(window, { cloud })
AppRegistry.registerComponent('page', () => () => <Text>cloud</Text>)
AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
