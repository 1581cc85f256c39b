/** A phone keeps what its apps have stored. */
export async function persistStorage(_goodTime: () => Promise<void>): Promise<void> {}
export const mayLoseStorage = async (): Promise<boolean> => false
