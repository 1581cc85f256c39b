/** The place of a user's photo, which all signed-in users can see. Only its owner can change or delete it. */
export const photoPath = (firebaseId: string) => `Users/${firebaseId}/profile-picture.jpg`
