/** A phone keeps what its apps have stored. */
export async function keepStorage(): Promise<void> {}
export const mayLoseStorage = async (): Promise<boolean> => false
