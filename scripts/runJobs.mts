import { type SpawnOptionsWithoutStdio as SpawnOptions, spawn } from 'node:child_process'
import { once } from 'node:events'
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs'
import { availableParallelism } from 'node:os'
import { dirname } from 'node:path'

export interface Result {
  passed: number
  failed: number
  /** Printed when something has failed. */
  output: string
}

export interface Job {
  title: string
  /** How many cores it keeps busy. */
  cores?: number
  /** Jobs that have to be done before. They need no mention of their own. */
  after?: Job[]
  /** Of jobs without a known duration, the larger one begins first. */
  size?: number
  run(): Promise<Result>
}

/** Runs one of the installed tools. */
export async function runTool(args: string[], options: SpawnOptions = {}) {
  const tool = spawn(process.execPath, args, options)
  const pieces: Buffer[] = []
  for (const stream of [tool.stdout, tool.stderr]) stream.on('data', (piece) => pieces.push(piece))
  const [code] = await once(tool, 'close')
  return { succeeded: code === 0, output: Buffer.concat(pieces).toString() }
}

/** How many seconds each job took when it ran last. */
const durationsFile = 'dist/durations.json'
const readDurations = (): Record<string, number> =>
  existsSync(durationsFile) ? JSON.parse(readFileSync(durationsFile, 'utf8')) : {}

const withEarlier = (job: Job): Job[] => [...(job.after ?? []).flatMap(withEarlier), job]

/** Runs jobs in parallel: first those that several others need, then the longest. */
export async function runJobs(chosen: Job[]): Promise<Result[]> {
  const jobs = [...new Set(chosen.flatMap(withEarlier))]
  const durations = readDurations()
  const isAwaited = (job: Job) => jobs.filter((other) => withEarlier(other).includes(job)).length > 2
  const expected = ({ title, cores = 1 }: Job) => (durations[title] ?? Number.MAX_SAFE_INTEGER) * cores
  const waiting = [...jobs].sort(
    (a, b) => Number(isAwaited(b)) - Number(isAwaited(a)) || expected(b) - expected(a) || (b.size ?? 0) - (a.size ?? 0),
  )
  const done = new Map<Job, Result>()
  const running = new Map<Job, Promise<void>>()
  // One core is left for the clouds, the browsers and the user of the machine.
  const cores = Math.max(1, availableParallelism() - 1)
  const isFree = (wanted = 1) => {
    const busy = [...running.keys()].reduce((sum, job) => sum + (job.cores ?? 1), 0)
    return busy === 0 || busy + wanted <= cores
  }

  async function run(job: Job) {
    const begin = Date.now()
    const result = await job.run().catch((error) => ({ passed: 0, failed: 1, output: `${error?.stack ?? error}\n` }))
    const seconds = Math.round((Date.now() - begin) / 1000)
    // Jobs that were built already, or failed, say nothing about the next time.
    if (seconds > 0 && result.failed === 0) durations[job.title] = seconds
    done.set(job, result)
    running.delete(job)
    const counts = result.passed + result.failed > 1 ? `${result.passed} passed, ` : ''
    if (result.failed > 0) console.log(`\n✘ ${job.title} (${seconds} s)\n${result.output}`)
    else console.log(`✔ ${job.title} (${counts}${seconds} s)`)
  }

  while (done.size < jobs.length) {
    const next = waiting.findIndex(({ after }) => !after?.some((job) => !done.has(job)))
    // Jobs that many need begin at once. One that needs several cores isn't overtaken, or they would never be free.
    if (next < 0 || !(isAwaited(waiting[next]) || isFree(waiting[next].cores))) await Promise.race(running.values())
    else {
      const [job] = waiting.splice(next, 1)
      running.set(job, run(job))
    }
  }
  mkdirSync(dirname(durationsFile), { recursive: true })
  writeFileSync(durationsFile, JSON.stringify(durations, null, 2))

  const failed = jobs.filter((job) => done.get(job)?.failed)
  if (failed.length > 0) console.log(`\nFailed: ${failed.map(({ title }) => title).join(', ')}`)
  return [...done.values()]
}
