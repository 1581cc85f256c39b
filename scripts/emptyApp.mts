import { mkdirSync, writeFileSync } from 'node:fs'
import { join, resolve } from 'node:path'

/** An app of the same tools that shows one word: the measure for what our own code costs. */
export function writeEmptyApp(folder: string) {
  const root = resolve('.')
  const files = {
    'package.json': JSON.stringify({ name: 'empty', version: '1.0.0', main: 'index.js' }),
    'app.config.js': `module.exports = { name: 'Empty', slug: 'empty', platforms: ['android', 'ios', 'web'], web: { bundler: 'metro', output: 'single' } }`,
    'babel.config.js': `module.exports = { presets: ['babel-preset-expo'] }`,
    'metro.config.js': `
      const config = require('expo/metro-config').getDefaultConfig(__dirname)
      config.watchFolders = [${JSON.stringify(join(root, 'node_modules'))}]
      const { getTransformOptions } = require(${JSON.stringify(join(root, 'metro.config.js'))}).transformer
      config.transformer.getTransformOptions = getTransformOptions
      module.exports = config`,
    'index.js': `
      import { AppRegistry, Text } from 'react-native'
      AppRegistry.registerComponent('main', () => () => <Text>Hello</Text>)
      if (typeof document !== 'undefined')
        AppRegistry.runApplication('main', { rootTag: document.getElementById('root') })`,
  }
  mkdirSync(folder, { recursive: true })
  for (const [name, text] of Object.entries(files)) writeFileSync(join(folder, name), text)
}
