/** A whole number from 0 on. */
export const randomBelow = (limit: number): number => Math.floor(Math.random() * limit)

export const randomOf = <Item>(items: readonly Item[]): Item => items[randomBelow(items.length)]
