import { PromiseHelper } from '#/basics/PromiseHelper'
import { runExclusive } from '#/basics/runExclusive'
import { AppConfig } from '#/core/AppConfig'
import { isConnected } from '#/platform/connectivity'
import type { CommonsLoader } from '../CommonsLoader'
import type { syncSteps } from './syncSteps'

export type Step = 'readVersions' | Extract<keyof typeof syncSteps, `sync${string}`>

/** Caches the cloud's answers for some hours. */
export const stepCache = {
  /** Returns the same answer for some hours. After a failure, the next call retries. */
  once(this: CommonsLoader, step: Step): Promise<unknown> {
    const latest = this.latest.get(step)
    if (latest && this._isFresh(step)) return latest.work
    // One after the other, so that the newer answer is stored last.
    const work = runExclusive<unknown>(step, () => this[step]())
    const present = { begin: Date.now(), work }
    this.latest.set(step, present)
    work.catch(() => this.latest.get(step) === present && this.latest.delete(step))
    return work
  },

  _isFresh(this: CommonsLoader, step: Step): boolean {
    const begin = this.latest.get(step)?.begin
    // The clock may have been set back since.
    return begin !== undefined && Math.abs(Date.now() - begin) < AppConfig.CONTENT_FRESH_FOR
  },

  /** Like `once`, but waits at most `patience` ms, and never rejects. Returns whether the cloud has answered. */
  async onceWithin(this: CommonsLoader, step: Step, patience: number): Promise<boolean> {
    try {
      const answer = this.once(step).then(() => true)
      return (await PromiseHelper.withTimeout(answer, patience)) ?? false
    } catch (error) {
      this.logger.logWarning(error)
      return false
    }
  },

  /** Like `onceWithin`, but without cached answers. Only true proves that the cloud lacks what the device lacks. */
  async renew(this: CommonsLoader, step: Step, patience = 5000): Promise<boolean> {
    if (!(await isConnected())) return false
    // For all steps: the next sync then brings what belongs to the new data.
    this.latest.clear()
    return this.onceWithin(step, patience)
  },
}
