// Brings what `import()` needs at run time, in development too.
import 'expo'
import { AppRegistry } from 'react-native'
import { App } from '#/app/App'

AppRegistry.registerComponent('tindrelApp', () => App)

// In the browser nothing else starts the root component.
if (typeof document !== 'undefined')
  AppRegistry.runApplication('tindrelApp', { rootTag: document.getElementById('root') })
