// npm run upload -- [folder]
// Brings the sample content, or that of another folder, into the Firebase project that .env names, with
// GOOGLE_TOKEN=$(gcloud auth print-access-token) before it; else into the cloud that runs on this machine.
import { localProject, ownerOf, type Project } from '../cloud/ownerOf'
import { uploadContent } from '../cloud/uploadContent'
import { ownerToken } from '../local-cloud/ownerHandler'
import { findRunning } from '../local-cloud/ownFolder'
import { cloudFolder } from './cloud.mts'
import { findProject, readDotEnv } from './settings.mts'

readDotEnv()

async function findLocal(): Promise<Project> {
  const url = await findRunning(cloudFolder)
  if (!url) throw new Error('.env names no project, and no cloud runs on this machine: npm start has one.')
  return localProject(url, ownerToken(cloudFolder))
}

function readProject(id: string): Project {
  const {
    GOOGLE_TOKEN: token,
    EXPO_PUBLIC_FIREBASE_DATABASE_URL: databaseUrl,
    EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET: bucket,
  } = process.env
  const missing = [
    !bucket && 'EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET in .env',
    !token && 'GOOGLE_TOKEN in the environment, from gcloud auth print-access-token',
  ].filter(Boolean)
  if (!bucket || !token) throw new Error(`This needs ${missing.join(', and ')}.`)
  return { id, bucket, token, databaseUrl: databaseUrl || `https://${id}-default-rtdb.firebaseio.com` }
}

try {
  const id = findProject()
  const project = id ? readProject(id) : await findLocal()
  console.log(id ? `To the project "${id}"` : `To the cloud of this machine, at ${project.databaseUrl}`)
  await uploadContent(ownerOf(project), (done) => console.log(`✔ ${done}`), process.argv[2])
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
