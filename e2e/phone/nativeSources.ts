import { existsSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'

// What the native modules can do, by the sources that their packages bring.

export type System = 'android' | 'ios'

const folders: Record<System, string[]> = {
  android: ['android/src', 'ReactAndroid/src/main/java'],
  ios: ['ios', 'apple', 'React', 'Libraries'],
}
const both = ['ReactCommon/react/nativemodule']

function packages() {
  const names = readdirSync('node_modules')
  const inScopes = names.filter((name) => name.startsWith('@')).flatMap((scope) => inScope(scope))
  return [...names, ...inScopes].map((name) => join('node_modules', name))
}
const inScope = (scope: string) => readdirSync(join('node_modules', scope)).map((name) => join(scope, name))

/** Every file that defines a native module. */
function readDefinitions(system: System) {
  const texts: string[] = []
  for (const folder of packages().flatMap((name) => [...folders[system], ...both].map((part) => join(name, part))))
    if (existsSync(folder))
      // What is generated from the calls tells nothing of what is called.
      for (const file of readdirSync(folder, { recursive: true, encoding: 'utf8' }))
        if (/\.(kt|java|swift|mm?|h)$/.test(file) && !file.includes('FBReactNativeSpec')) {
          const text = readFileSync(join(folder, file), 'utf8')
          if (/ModuleDefinition|ReactModule|ReactMethod|RCT_EX|Spec\b/.test(text)) texts.push(text)
        }
  return texts
}

/** One of Expo's modules or classes. */
export interface Definition {
  members: Map<string, 'async' | 'sync' | 'value'>
  /** Some of its constants are named only while it runs. */
  hasConstants: boolean
  classes: Map<string, Definition>
}

/** The text between the next brace and the one that closes it. */
function blockAfter(text: string, place: number) {
  const begin = text.indexOf('{', place)
  for (let end = begin + 1, depth = 1; ; end++) {
    if (text[end] === '{') depth++
    if (text[end] === '}') depth--
    if (depth === 0 || end >= text.length) return text.slice(begin + 1, end)
  }
}

function readDefinition(text: string): Definition {
  const definition: Definition = { members: new Map(), hasConstants: /\bConstants \{/.test(text), classes: new Map() }
  const classes = Array.from(text.matchAll(/\bClass\((?:"(\w+)"|(\w+)(?:::class|\.self))/g), (found) => ({
    name: found[1] ?? found[2],
    body: blockAfter(text, found.index),
  }))
  for (const { name, body } of classes) {
    definition.classes.set(name, readDefinition(body))
    text = text.replace(body, '')
  }
  for (const [, kind, name] of text.matchAll(/\b(\w*Function|Property|Constant)(?:<[^(]*>)?\(\s*"(\w+)"/g))
    definition.members.set(name, kind.includes('Async') ? 'async' : kind.endsWith('Function') ? 'sync' : 'value')
  return definition
}

export function readNativeSources(system: System) {
  const texts = readDefinitions(system)
  return {
    /** One of Expo's modules. */
    expo(name: string) {
      const isNamed = new RegExp(`Name\\("${name}"\\)|\\b(\\w+) = "${name}"[^]*Name\\(\\1\\)`)
      const text = texts.find((text) => text.includes('ModuleDefinition') && isNamed.test(text))
      return text === undefined ? undefined : readDefinition(text)
    },
    /** One of React Native's, or of a package made for it: tells of a method whether and how it answers. */
    reactNative(name: string) {
      const defines = new RegExp(
        `Native${name}(Android|IOS)?Spec\\b|\\b${name}Spec\\b|"${name}"|RCT_EX\\w+_MODULE\\(${name}\\b` +
          `|@implementation (RCT)?${name}\\s[^]*RCT_EXPORT_MODULE\\(\\)`,
      )
      const own = texts.filter((text) => !text.includes('ModuleDefinition') && defines.test(text))
      if (own.length === 0) return
      // On iOS, event emitters inherit the rest.
      if (own.some((text) => /supportedEvents|, RCTEventEmitter\)/.test(text)))
        own.push(...texts.filter((text) => text.includes('@implementation RCTEventEmitter')))
      return (method: string): 'async' | 'sync' | undefined => {
        const declares = new RegExp(
          `(\\b(fun|void|boolean|double|String|Writable\\w+|Map<.*>) ${method}\\(|\\b${method}\\(\\s*jsi::Runtime` +
            `|METHOD\\w*\\(\\s*(\\w+,\\s*)?${method}\\b|^- ?\\([^)]*\\) ?${method}\\b)(?<parameters>[^{;=]*)`,
          'm',
        )
        const found = own.map((text) => declares.exec(text)?.groups?.parameters).find((text) => text !== undefined)
        return found === undefined ? undefined : found.includes('Promise') ? 'async' : 'sync'
      }
    },
  }
}
