import { AppRegistry, Text } from 'react-native'
import * as alerts from '#/platform/alerts'
import * as connectivity from '#/platform/connectivity'
import * as credentials from '#/platform/credentials'
import * as crypto from '#/platform/crypto'
import * as device from '#/platform/device'
import * as files from '#/platform/files'
import * as keyValueStore from '#/platform/keyValueStore'
import * as links from '#/platform/links'
import * as notifications from '#/platform/notifications'
import * as photos from '#/platform/photos'
import * as recording from '#/platform/recording'
import * as sharedStore from '#/platform/sharedStore'
import * as sound from '#/platform/sound'
import * as speech from '#/platform/speech'
import * as zip from '#/platform/zip'

/** The device adapters as a browser has them, for the test to call. */
export const platform = {
  alerts,
  connectivity,
  credentials,
  crypto,
  device,
  files,
  keyValueStore,
  links,
  notifications,
  photos,
  recording,
  sharedStore,
  sound,
  speech,
  zip,
}

Object.assign(window, { platform })
AppRegistry.registerComponent('page', () => () => <Text>platform</Text>)
AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
