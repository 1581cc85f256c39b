/** Phones notice by themselves that a password was sent. */
export function offerToStorePassword(): void {}
