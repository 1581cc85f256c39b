import { performance as steady } from 'node:perf_hooks'

/** Makes all clocks and timers of this process run `factor` times as fast. Returns the function that restores them. */
export function quickenTime(factor: number): () => void {
  const real = { Date, setTimeout, setInterval, now: performance.now }
  const [begin, start] = [Date.now(), steady.now()]
  const passed = () => (steady.now() - start) * factor

  class QuickDate extends real.Date {
    constructor(...values: [] | [number]) {
      super(values.length > 0 ? (values[0] as number) : QuickDate.now())
    }
    static now = () => begin + Math.floor(passed())
  }
  const quick = (timer: typeof setTimeout | typeof setInterval) =>
    ((work: () => void, pause = 0, ...values: []) => timer(work, pause / factor, ...values)) as never
  Object.assign(globalThis, {
    Date: QuickDate,
    setTimeout: quick(real.setTimeout),
    setInterval: quick(real.setInterval),
  })
  performance.now = () => start + passed()
  return () => {
    Object.assign(globalThis, { Date: real.Date, setTimeout: real.setTimeout, setInterval: real.setInterval })
    performance.now = real.now
  }
}
