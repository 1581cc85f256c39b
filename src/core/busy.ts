/** Each returns whether it still runs. */
const tasks = new Set<() => boolean>()
let whenEnded: (() => void)[] = []

/** Notes what must not be interrupted, such as a training or a match. Returns what ends it. */
export function beginBusy(isRunning: () => boolean): () => void {
  tasks.add(isRunning)
  return () => {
    tasks.delete(isRunning)
    const ended = whenEnded
    whenEnded = []
    for (const goOn of ended) goOn()
  }
}

/** Whether the user must not be interrupted. */
export const isBusy = (): boolean => [...tasks].some((isRunning) => isRunning())

/** Resolves once the user has left all such screens, and their results. */
export async function whenIdle(): Promise<void> {
  while (tasks.size > 0) await new Promise<void>((resolve) => whenEnded.push(resolve))
}
