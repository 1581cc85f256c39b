import { AppRegistry, Text } from 'react-native'
import { Logger } from '#/core/Logger'
import { UserModel } from '#/core/records/UserModel'
import * as keyValueStore from '#/platform/keyValueStore'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/** What learners keep on their device, for the test to call. */
export const storage = { service: new LocalDatabaseService(new Logger()), user: new UserModel(), keyValueStore }

Object.assign(window, { storage })
AppRegistry.registerComponent('page', () => () => <Text>storage</Text>)
AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
