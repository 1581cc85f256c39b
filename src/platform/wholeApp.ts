/** A phone has all of the app from its installation on. */
export async function keepWholeApp(): Promise<void> {}
