// GOOGLE_TOKEN=$(gcloud auth print-access-token) npm run upload -- [folder]
// Brings the sample content, or that of another folder, into the Firebase project that .env names.
import { uploadContent } from '../cloud/uploadContent'
import { findProject, readDotEnv } from './settings.mts'

readDotEnv()
const {
  GOOGLE_TOKEN: token,
  EXPO_PUBLIC_FIREBASE_DATABASE_URL: databaseUrl,
  EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET: bucket,
} = process.env
const id = findProject()
const missing = [
  !id && 'a project in .env',
  !bucket && 'EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET in .env',
  !token && 'GOOGLE_TOKEN in the environment, from gcloud auth print-access-token',
].filter(Boolean)

try {
  if (!id || !bucket || !token) throw new Error(`This needs ${missing.join(', and ')}.`)
  const project = { id, bucket, token, databaseUrl: databaseUrl || `https://${id}-default-rtdb.firebaseio.com` }
  await uploadContent(project, (done) => console.log(`✔ ${done}`), process.argv[2])
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
