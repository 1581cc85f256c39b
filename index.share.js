// The share sheet's dictionary on iOS: a program of its own, which the phone starts under this name.
import 'expo'
import { AppRegistry } from 'react-native'
import { VerbaroDictionaryExtension } from './src/dictionary/extension/VerbaroDictionaryExtension'

AppRegistry.registerComponent('shareExtension', () => ({ text }) => <VerbaroDictionaryExtension args={text} />)
