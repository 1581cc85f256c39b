import { testCloud } from '#/backend/testing/testCloud'

jest.mock('#/platform/credentials')
// The build for Node: the phones' one wants their XMLHttpRequest.
jest.mock('@firebase/storage', () => jest.requireActual('../../node_modules/@firebase/storage/dist/index.node.cjs.js'))

const cloud = testCloud()

async function newDevice() {
  const { UserModel } = await cloud.newDevice()
  const [{ CommonsLoader }, { ContentLoader }, { LocalDatabaseService }, files] = await Promise.all([
    import('./CommonsLoader'),
    import('./ContentLoader'),
    import('#/storage/LocalDatabaseService'),
    import('#/platform/files'),
  ])
  const { Logger } = await import('#/core/Logger')
  const logger = new Logger()
  const local = new LocalDatabaseService(logger)
  const commons = new CommonsLoader(logger)
  const content = new ContentLoader(logger)
  const user = await local.createNewUser(new UserModel())
  await local.createUserTablesWithoutUserLanguage(user)
  content.setUser(user)
  return { user, commons, content, local, files, logger }
}

it('a course comes whole from the catalogue to the device: its words first, then pictures and sounds', async () => {
  const { user, commons, content, local, files } = await newDevice()
  await commons.initializeCommons()
  expect(await commons.syncCommons()).toBe(true)
  await local.addUserLanguage(user, 'Deutsch', 'Beginner')

  let atFirst: Promise<[number, boolean]> | undefined
  content.addProgressAllWordsWatcher((share) => {
    if (share === 1)
      atFirst = Promise.all([
        local.getAllWords('Deutsch', 'Beginner').then(({ length }) => length),
        files.exists('/Deutsch/Beginner'),
      ])
  })
  await content.loadCoursesAndWords(user)
  expect(await atFirst).toEqual([372, false])

  const [hello] = await local.getAllWords('Deutsch', 'Beginner')
  expect(hello).toMatchObject({ Word: 'Hallo', Picture: '/Deutsch/Beginner/hello.png' })
  expect(await files.list('/Deutsch/Beginner')).toHaveLength(372 * 3)
  expect(await local.checkForWordsVersion('Deutsch', 'Beginner')).toMatchObject([{ Version: 3.7 }])
  expect(content.hasError).toBe(false)
})
