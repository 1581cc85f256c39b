/** Each tells whether it is still under way. */
const tasks = new Set<() => boolean>()

/** For what is lost when its learner is led elsewhere, such as a training or a match. Gives the way to end it. */
export function noteUnderWay(isRunning: () => boolean): () => void {
  tasks.add(isRunning)
  return () => void tasks.delete(isRunning)
}

/** Then nothing that comes from outside leads away. */
export const isUnderWay = (): boolean => [...tasks].some((isRunning) => isRunning())
