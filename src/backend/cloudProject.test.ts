import { readFileSync } from 'node:fs'

jest.mock('#/platform/credentials')

test('a .env with only the project filled in leads to that project’s database and files, and to no functions', async () => {
  const names = readFileSync('.env.example', 'utf8').match(/^EXPO_PUBLIC_\w+(?==$)/gm) ?? []
  for (const name of names) process.env[name] = ''
  const filledIn = { API_KEY: 'key', PROJECT_ID: 'my-project', STORAGE_BUCKET: 'my-project.appspot.com' }
  for (const [name, value] of Object.entries(filledIn)) process.env[`EXPO_PUBLIC_FIREBASE_${name}`] = value

  const { app, database, deleteApp, fileRef, files, ref } = await import('./sdk')
  expect(`${ref(database)}`).toBe('https://my-project-default-rtdb.firebaseio.com/')
  expect(`${fileRef(files, 'a.png')}`).toBe('gs://my-project.appspot.com/a.png')
  await deleteApp(app)

  const { FirebaseStorageService } = await import('./FirebaseStorageService')
  const asked = jest.spyOn(globalThis, 'fetch')
  await new FirebaseStorageService().createAudio('en', 'a word without a function')
  expect(asked).not.toHaveBeenCalled()
})

test('functionsAddress returns the local cloud’s address without an API key, even if .env names another', async () => {
  jest.resetModules()
  process.env.EXPO_PUBLIC_FIREBASE_API_KEY = ''
  const { functionsAddress, localCloud } = await import('./cloudProject')
  expect(functionsAddress('https://europe-west1-my-project.cloudfunctions.net')).toBe(localCloud().origin)
})
