export const google = {
  isAvailable: () => true,
  signIn: jest.fn(),
  signInSilently: jest.fn(async () => null),
}
export const apple = { isAvailable: () => false, signIn: jest.fn() }
