// Brings what `import()` needs at run time, in development too.
import 'expo'
import { AppRegistry } from 'react-native'
import { AppRoot, DictionaryRoot } from '#/app/roots'
import { waitForSharedCode } from '#/platform/laterCode'

AppRegistry.registerComponent('tindrelApp', () => AppRoot)

/** The dictionary for texts selected in other apps: Android opens this name, iOS index.share.js. */
const DICTIONARY = 'VerbaroDictionaryExtension'
AppRegistry.registerComponent(DICTIONARY, () => DictionaryRoot)

// In the browser nothing else starts the root component.
if (typeof document !== 'undefined') {
  waitForSharedCode()
  const rootTag = document.getElementById('root')
  const args = new URLSearchParams(location.search).get('text') ?? ''
  if (/^\/+look-up\/*$/i.test(location.pathname))
    AppRegistry.runApplication(DICTIONARY, { rootTag, initialProps: { args } })
  else AppRegistry.runApplication('tindrelApp', { rootTag })
}
