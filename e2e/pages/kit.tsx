import { AppRegistry, Text } from 'react-native'

AppRegistry.registerComponent('page', () => () => <Text>kit</Text>)
AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
