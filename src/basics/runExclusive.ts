const turns = new Map<string, Promise<unknown>>()

/**
 * Runs work when all earlier work of the same name has ended. The work must not ask for another turn of that name, or
 * both wait for ever.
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
