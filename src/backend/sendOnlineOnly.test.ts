import { startProxy } from '../../local-cloud/testProxy'
import { path } from './path'
import { pushKey } from './pushKey'
import { quickenTime } from './testing/quickTime'
import { silentLogger, testCloud } from './testing/testCloud'

jest.mock('#/platform/credentials')
jest.unmock('./connectionCheck')

const cloud = testCloud()

async function until(isTrue: () => boolean) {
  while (!isTrue()) await new Promise((resolve) => setTimeout(resolve, 20))
}

test('sendOnlineOnly begins no write after it has failed, and a retry doesn’t repeat one that got through after all', async () => {
  const { FirebaseDatabaseService, UserModel, database, sdk } = await cloud.device()
  const { sendOnlineOnly } = await import('./sendOnlineOnly')
  const user = new UserModel()
  const service = new FirebaseDatabaseService(user, silentLogger())
  user.setFirebaseId((await service.registerWithMail('anna@example.com', 'secret')).uid)
  const inbox = ['users', user.getFirebaseId(), 'events'] as const
  const arrived = () => Object.values((cloud.read(inbox.join('/')) ?? {}) as object).sort()
  const write = (text: string) => database.write(path(...inbox, pushKey()), text)
  const offline = { code: 'auth/network-request-failed' }

  sdk.goOffline(sdk.database)
  await expect(sendOnlineOnly(user, 'late', () => write('late'))).rejects.toMatchObject(offline)
  sdk.goOnline(sdk.database)

  const invite = async (goOn: () => void) => {
    await write('match')
    goOn()
    await write('invitation')
  }
  const broken = sendOnlineOnly(user, 'match', (goOn) => {
    sdk.goOffline(sdk.database)
    return invite(goOn)
  })
  const request = sendOnlineOnly(user, 'request', () => write('request'))
  await expect(broken).rejects.toMatchObject(offline)
  await expect(request).rejects.toMatchObject(offline)
  expect(arrived()).toEqual([])

  sdk.goOnline(sdk.database)
  // The request was under way, and is there once, however late the further try comes.
  await until(() => arrived().length === 2)
  await sendOnlineOnly(user, 'request', () => write('request'))
  expect(arrived()).toEqual(['match', 'request'])
  await sendOnlineOnly(user, 'match', invite)
  await sendOnlineOnly(user, 'request', () => write('request'))
  expect(arrived()).toEqual(['invitation', 'match', 'match', 'request', 'request'])
})

test('sendOnlineOnly fails without calling `send` when the connection is open but dead', async () => {
  const proxy = await startProxy(cloud.url())
  process.env.EXPO_PUBLIC_CLOUD_URL = proxy.url
  const { UserModel, database } = await cloud.newDevice()
  const [{ sendOnlineOnly }, { isLineDead }] = await Promise.all([
    import('./sendOnlineOnly'),
    import('#/platform/lineState'),
  ])
  await database.waitForConnection()
  const send = jest.fn(async () => 'sent')
  const end = () => sendOnlineOnly(new UserModel(), 'end', send)
  const backToNormal = quickenTime(20)
  proxy.die()
  await expect(end()).rejects.toMatchObject({ code: 'auth/network-request-failed' })
  expect(send).not.toHaveBeenCalled()
  proxy.mend()
  await until(() => !isLineDead())
  expect(await end()).toBe('sent')
  backToNormal()
  await proxy.close()
})
