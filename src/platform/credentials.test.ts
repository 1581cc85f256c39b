import { getInternetCredentials } from 'react-native-keychain'
import { areCredentialsLost, getCredentials } from './credentials'

jest.unmock('./credentials')
jest.mock('react-native-keychain', () => ({ getInternetCredentials: jest.fn() }))

test('credentials that can’t be decrypted after restoring a backup count as lost', async () => {
  jest.spyOn(console, 'warn').mockImplementation()
  jest.mocked(getInternetCredentials).mockRejectedValue(new Error('Decryption failed: wrong key'))
  expect([await getCredentials('account'), await areCredentialsLost('account')]).toEqual([null, true])
  const entry = { username: 'anna', password: 'secret', service: 'account', storage: 'KeystoreAESCBC' } as const
  jest
    .mocked(getInternetCredentials)
    .mockRejectedValueOnce(new Error('Could not decrypt data with alias: account, error: null'))
    .mockResolvedValue(entry as never)
  expect(await getCredentials('account')).toEqual({ username: 'anna', password: 'secret' })
  jest.mocked(getInternetCredentials).mockRejectedValue(new Error('The keystore is busy'))
  expect(await areCredentialsLost('account')).toBe(false)
  jest.mocked(getInternetCredentials).mockResolvedValue(false)
  expect(await areCredentialsLost('account')).toBe(true)
})
