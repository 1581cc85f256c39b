import { afterMeasuring } from '#/ui/windowMetrics'
import { App } from './App'
import { later } from './navigation/later'

export const AppRoot = afterMeasuring(() => App)

export const DictionaryRoot = afterMeasuring(() =>
  later(() =>
    import('#/dictionary/extension/VerbaroDictionaryExtension').then((module) => module.VerbaroDictionaryExtension),
  ),
)
