import { execSync } from 'node:child_process'
import type { Owner } from '../cloud/Owner'
import { localProject, ownerOf, type Project } from '../cloud/ownerOf'
import { findRunning } from '../local-cloud/folderLock'
import { ownerToken } from '../local-cloud/ownerHandler'
import { cloudFolder } from './cloud.mts'
import { findProject } from './settings.mts'

async function findLocal(): Promise<Project> {
  const url = await findRunning(cloudFolder)
  if (!url) throw new Error('.env names no project, and no cloud runs on this machine: npm start has one.')
  return localProject(url, ownerToken(cloudFolder))
}

function readProject(id: string): Project {
  const { EXPO_PUBLIC_FIREBASE_DATABASE_URL: databaseUrl, EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET: bucket } = process.env
  if (!bucket) throw new Error('This needs EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET in .env.')
  return {
    id,
    bucket,
    databaseUrl: databaseUrl || `https://${id}-default-rtdb.firebaseio.com`,
    getToken: () =>
      execSync('gcloud auth print-access-token', { encoding: 'utf8', stdio: ['ignore', 'pipe', 'inherit'] }).trim(),
  }
}

/** Of the Firebase project that .env names, else of the cloud that runs on this machine. */
export async function findOwner(): Promise<Owner> {
  const id = findProject()
  const project = id ? readProject(id) : await findLocal()
  console.log(id ? `To the project "${id}"` : `To the cloud of this machine, at ${project.databaseUrl}`)
  return ownerOf(project)
}
