import { createContext, runInContext, Script } from 'node:vm'

export type Callback = (...values: unknown[]) => unknown
export type Members = Record<string, unknown>

/** All that Hermes has of `Intl`. */
const INTL = ['Collator', 'DateTimeFormat', 'NumberFormat', 'getCanonicalLocales']
/** What it lacks beside. */
const ABSENT = ['WebAssembly', 'SharedArrayBuffer', 'Atomics']

/** Run in the engine: what native code gives to the app has to be made of the app's own arrays, errors and promises. */
const makers = `({
  array: (items) => [...items],
  object: (entries) => Object.fromEntries(entries),
  bytes: (items) => Uint8Array.from(items),
  buffer: (items) => Uint8Array.from(items).buffer,
  error: (message, code) => Object.assign(new Error(message), code && { code }),
  promise: (start) => new Promise(start),
})`

/** Run in the engine: lets days pass for the app. Its timers go on as they were. */
const clock = `{
  const RealDate = Date
  let late = 0
  globalThis.Date = class Date extends RealDate {
    static now() { return RealDate.now() + late }
    constructor(...values) { super(...(values.length ? values : [Date.now()])) }
  }
  ;(pause) => { late += pause }
}`

/** Stands for Hermes: it has a world of its own, without what that engine lacks, and with what React Native adds. */
export class Engine {
  readonly global: Members
  private readonly callables = new Map<string, () => unknown>()
  private readonly make: Record<'array' | 'object' | 'bytes' | 'buffer' | 'error' | 'promise', Callback>
  private readonly context = createContext({})
  readonly passTime: (pause: number) => void
  private readonly timers = new Map<number, NodeJS.Timeout>()
  private lastTimer = 0
  private isOn = true

  /** `report` gets the app's uncaught errors. */
  constructor(private readonly report: (error: unknown) => void) {
    this.global = this.evaluate('globalThis') as Members
    this.make = this.evaluate(makers) as Engine['make']
    this.passTime = this.evaluate(clock) as Engine['passTime']
    for (const name of ABSENT) delete this.global[name]
    const intl = this.global.Intl as Members
    for (const name of Object.getOwnPropertyNames(intl)) if (!INTL.includes(name)) delete intl[name]

    const begin = (work: Callback, pause: number, values: unknown[], repeats: boolean) => {
      const id = ++this.lastTimer
      const ring = () => {
        if (!repeats) this.timers.delete(id)
        this.run(() => work(...values))
      }
      this.timers.set(id, repeats ? setInterval(ring, pause) : setTimeout(ring, pause))
      return id
    }
    const end = (id: number) => {
      clearTimeout(this.timers.get(id))
      this.timers.delete(id)
    }
    Object.assign(this.global, {
      HermesInternal: { hasPromise: () => true, getRuntimeProperties: () => ({}) },
      setTimeout: (work: Callback, pause = 0, ...values: unknown[]) => begin(work, pause, values, false),
      setInterval: (work: Callback, pause = 0, ...values: unknown[]) => begin(work, pause, values, true),
      setImmediate: (work: Callback, ...values: unknown[]) => begin(work, 0, values, false),
      requestAnimationFrame: (draw: Callback) => begin(() => draw(performance.now()), 16, [], false),
      ...{ clearTimeout: end, clearInterval: end, clearImmediate: end, cancelAnimationFrame: end },
      RN$registerCallableModule: (name: string, make: () => unknown) => this.callables.set(name, make),
      nativeLoggingHook() {},
      nativePerformanceNow: () => performance.now(),
      ...{ TextEncoder, btoa, atob },
    })
  }

  evaluate(code: string | Script) {
    return code instanceof Script ? code.runInContext(this.context) : runInContext(code, this.context)
  }

  /** Everything that comes into the app from outside comes this way. */
  run<Value>(work: () => Value): Value | undefined {
    if (!this.isOn) return
    try {
      return work()
    } catch (error) {
      this.report(error)
    }
  }

  /** Calls one of the objects that the app has registered for native code. */
  call(name: string, method: string, ...values: unknown[]) {
    this.run(() => {
      const target = this.callables.get(name)?.() as Record<string, Callback>
      target[method](...values.map((value) => this.give(value)))
    })
  }

  /** The same value, as the app can use it. */
  give(value: unknown): unknown {
    if (value instanceof Promise)
      return this.make.promise((resolve: Callback, reject: Callback) =>
        value.then(
          (result) => this.run(() => resolve(this.give(result))),
          (error) => this.run(() => reject(this.give(error))),
        ),
      )
    if (value instanceof Error) return this.make.error(value.message, (value as NodeJS.ErrnoException).code)
    if (value instanceof Uint8Array) return this.make.bytes(value)
    if (value instanceof ArrayBuffer) return this.make.buffer(new Uint8Array(value))
    if (Array.isArray(value)) return this.make.array(value.map((item) => this.give(item)))
    if (value && Object.getPrototypeOf(value) === Object.prototype)
      return this.make.object(Object.entries(value).map(([name, item]) => [name, this.give(item)]))
    return value
  }

  /** A native function: the app gets its result made for itself. */
  expose(work: Callback): Callback {
    const give = (value: unknown) => this.give(value)
    return function (this: unknown, ...values) {
      try {
        return give(work.apply(this, values))
      } catch (error) {
        throw give(error)
      }
    }
  }

  /** Nothing reaches the app any more. */
  end() {
    this.isOn = false
    for (const timer of this.timers.values()) clearTimeout(timer)
  }
}
