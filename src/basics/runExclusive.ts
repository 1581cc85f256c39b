const turns = new Map<string, Promise<unknown>>()

/**
 * A mutex by name: runs work when all earlier work of the same name has ended. The work must not wait for another turn of
 * that name, which would be a deadlock.
 */
export function runExclusive<T>(name: string, work: () => T | Promise<T>): Promise<T> {
  const turn = (turns.get(name) ?? Promise.resolve()).then(work)
  const ended = turn.then(
    () => {},
    () => {},
  )
  turns.set(name, ended)
  ended.then(() => {
    if (turns.get(name) === ended) turns.delete(name)
  })
  return turn
}
