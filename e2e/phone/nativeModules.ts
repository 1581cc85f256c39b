import { randomUUID } from 'node:crypto'
import type { Callback, Members } from './Engine'
import { expoCore, expoModules } from './expo'
import { type Definition, readNativeSources } from './nativeSources'
import type { Phone } from './Phone'
import { reactNativeModules } from './reactNative'

/** What a module does where the app needs no answer. */
const nothing = { async: async () => {}, sync: () => {}, value: undefined }

/** What JavaScript and its tools look for in any object. */
const isCommon = (name: string | symbol) => typeof name === 'symbol' || /^(then|toJSON|\$\$typeof|__\w+)$/.test(name)

/**
 * Gives the app its native modules: each has the members that the installed sources have. Stand-ins do the work where the
 * app needs an answer. Whatever else the app asks for isn't there, and `phone.missing` names it.
 */
export function installNativeModules(phone: Phone) {
  const { engine, missing } = phone
  const { global } = engine
  const sources = readNativeSources(phone.system)
  engine.evaluate(expoCore)
  const { NativeModule, SharedObject } = global.expo as Record<string, new () => object>

  /** Members that the object lacks are looked up in its prototype, which notes them as missing if `find` has none. */
  function watch(name: string, object: object, find: (member: string) => unknown = () => undefined) {
    const inherited = Object.getPrototypeOf(object)
    const get = (_: unknown, member: string | symbol, receiver: unknown) => {
      if (member in inherited || isCommon(member)) return Reflect.get(inherited, member, receiver)
      const found = find(String(member))
      if (found === undefined) missing.add(`${name}${String(member)}`)
      return found
    }
    Object.setPrototypeOf(object, new Proxy(inherited, { get }))
    return object
  }

  const expose = (value: unknown) =>
    typeof value === 'function' ? engine.expose(value as Callback) : engine.give(value)

  const forReactNative = reactNativeModules(phone)
  function findModule(name: string) {
    const has = sources.reactNative(name)
    if (!has) return
    const standIn = { getConstants: () => ({}), ...forReactNative[name] }
    const members = Object.entries(standIn).filter(([member]) => member === 'getConstants' || has(member))
    const module = Object.fromEntries(members.map(([member, work]) => [member, expose(work)]))
    return watch(`${name}.`, module, (member) => {
      const kind = has(member)
      return kind && expose(nothing[kind])
    })
  }

  function define(target: object, { members }: Definition, standIn: object) {
    for (const [member, kind] of members) {
      const { get, value = nothing[kind] } = findProperty(standIn, member) ?? {}
      Object.defineProperty(target, member, get ? { get } : { value: expose(value), writable: true })
    }
  }
  const forExpo = expoModules(phone)
  function findExpoModule(name: string) {
    const definition = sources.expo(name)
    if (!definition) return
    const standIn = forExpo[name] ?? {}
    const module = new NativeModule()
    define(module, definition, standIn)
    for (const [className, ofClass] of definition.classes) {
      const made = standIn[className] ?? class extends SharedObject {}
      const { prototype } = made as { prototype: object }
      define(prototype, ofClass, prototype)
      watch(`${name}.${className}.`, prototype)
      Object.assign(module, { [className]: made })
    }
    return definition.hasConstants ? Object.assign(module, engine.give(standIn)) : watch(`${name}.`, module)
  }

  /** Modules by their names; each is made once. */
  const registry = (find: (name: string) => object | undefined) => watch('', {}, memoize(find)) as Members
  const modules = registry(findModule)
  global.nativeModuleProxy = modules
  global.__turboModuleProxy = (name: string) => modules[name]
  Object.assign(global.expo as object, { modules: registry(findExpoModule), uuidv4: randomUUID })
}

function findProperty(object: object | null, name: string): PropertyDescriptor | undefined {
  return object
    ? (Object.getOwnPropertyDescriptor(object, name) ?? findProperty(Object.getPrototypeOf(object), name))
    : undefined
}

function memoize<Value>(make: (name: string) => Value) {
  const made = new Map<string, Value>()
  return (name: string) => {
    if (!made.has(name)) made.set(name, make(name))
    return made.get(name)
  }
}
