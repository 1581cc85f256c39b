/** For whatever the cloud does to the account that is signed in, without being told which one is meant. */
export async function isSignedIn(firebaseId: string): Promise<boolean> {
  const { auth } = await import('./sdk')
  await auth.authStateReady()
  return auth.currentUser?.uid === firebaseId
}
