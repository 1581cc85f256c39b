/** Each tells whether it is still under way. */
const tasks = new Set<() => boolean>()
let whenEnded: (() => void)[] = []

/** For what is lost when its learner is led elsewhere, such as a training or a match. Gives the way to end it. */
export function beginBusy(isRunning: () => boolean): () => void {
  tasks.add(isRunning)
  return () => {
    tasks.delete(isRunning)
    const ended = whenEnded
    whenEnded = []
    for (const goOn of ended) goOn()
  }
}

/** Then nothing that comes from outside leads away. */
export const isBusy = (): boolean => [...tasks].some((isRunning) => isRunning())

/** Resolves once their learner has left them all, the results as well. */
export async function whenIdle(): Promise<void> {
  while (tasks.size > 0) await new Promise<void>((resolve) => whenEnded.push(resolve))
}
