/** Check it before a request that doesn't name its account: the cloud then takes the one that is signed in. */
export async function isSignedIn(firebaseId: string): Promise<boolean> {
  const { auth } = await import('./sdk')
  await auth.authStateReady()
  return auth.currentUser?.uid === firebaseId
}
