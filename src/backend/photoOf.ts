/** Where the photo lies that a user shows to everybody. Only who is signed in as that user can change or delete it. */
export const photoOf = (firebaseId: string) => `Users/${firebaseId}/profile-picture.jpg`
