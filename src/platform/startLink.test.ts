import { Linking } from 'react-native'
import { getCredentials } from './credentials'
import { forgetLink, keepLink, subscribeToLinks } from './links'
import { isStartedByLink } from './startLink'

jest.mock('./credentials')

test('a restarted phone app gets a link again unless it was followed', async () => {
  jest.spyOn(Linking, 'getInitialURL').mockResolvedValue('quorvo://?userId=a')
  const start = () => new Promise((resolve) => subscribeToLinks(resolve))
  expect([await isStartedByLink(), await start()]).toEqual([true, { userId: 'a' }])
  await keepLink()
  expect([await isStartedByLink(), await start()]).toEqual([true, { userId: 'a' }])
  await keepLink()
  forgetLink()
  expect(await getCredentials('linkAfterRestart')).toBeNull()
  await keepLink()
  expect([await isStartedByLink(), await start()]).toEqual([false, {}])
})
