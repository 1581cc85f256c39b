import { getInternetCredentials } from 'react-native-keychain'
import { getCredentials } from './credentials'

jest.unmock('./credentials')
jest.mock('react-native-keychain', () => ({ getInternetCredentials: jest.fn() }))

test('what a backup brought to a new Android phone without its key counts as missing', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  jest.mocked(getInternetCredentials).mockRejectedValue(new Error('Decryption failed'))
  expect(await getCredentials('account')).toBeNull()
})
