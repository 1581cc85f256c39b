export const google = {
  isAvailable: () => true,
  signIn: jest.fn(),
  signInSilently: jest.fn(async () => null),
  signOut: jest.fn(async () => {}),
}
export const apple = { isAvailable: () => false, signIn: jest.fn(), signOut: jest.fn(async () => {}) }
