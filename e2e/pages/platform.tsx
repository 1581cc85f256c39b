import { AppRegistry, Text } from 'react-native'
import * as credentials from '#/platform/credentials'
import * as crypto from '#/platform/crypto'
import * as files from '#/platform/files'
import * as keyValueStore from '#/platform/keyValueStore'
import * as sharedStore from '#/platform/sharedStore'
import * as zip from '#/platform/zip'

/** The device adapters as a browser has them, for the test to call. */
export const platform = { credentials, crypto, files, keyValueStore, sharedStore, zip }

Object.assign(window, { platform })
AppRegistry.registerComponent('page', () => () => <Text>platform</Text>)
AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
