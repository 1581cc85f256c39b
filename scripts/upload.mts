// npm run upload -- folder [--confirm]
// Brings a folder of content into the Firebase project that .env names, else into the cloud that runs on this machine.
import { execSync } from 'node:child_process'
import { createInterface } from 'node:readline/promises'
import { parseArgs } from 'node:util'
import type { Differences } from '../cloud/differences'
import { localProject, ownerOf, type Project } from '../cloud/ownerOf'
import { uploadContent } from '../cloud/uploadContent'
import { ownerToken } from '../local-cloud/ownerHandler'
import { findRunning } from '../local-cloud/ownFolder'
import { sampleContent } from '../local-cloud/places'
import { cloudFolder } from './cloud.mts'
import { findProject, readDotEnv } from './settings.mts'

readDotEnv()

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

async function approve({ news, losses }: Differences): Promise<boolean> {
  for (const line of news) console.log(line)
  if (losses.length === 0) return true
  console.log(`\nLearners lose by this:\n${losses.map((line) => `- ${line}`).join('\n')}\n`)
  if (options.confirm) return true
  if (!process.stdin.isTTY) {
    console.log('If all of this is meant, add --confirm.')
    return false
  }
  const terminal = createInterface({ input: process.stdin, output: process.stdout })
  const answer = await terminal.question('Is all of this meant? Then type "yes": ')
  terminal.close()
  return answer.trim().toLowerCase() === 'yes'
}

const { values: options, positionals } = parseArgs({
  allowPositionals: true,
  options: { confirm: { type: 'boolean' } },
})

try {
  const id = findProject()
  const [folder] = positionals
  if (id && !folder)
    throw new Error('Which folder? npm run upload -- my-content. That of the samples is local-cloud/content.')
  const project = id ? readProject(id) : await findLocal()
  console.log(id ? `To the project "${id}"` : `To the cloud of this machine, at ${project.databaseUrl}`)
  await uploadContent(ownerOf(project), folder ?? sampleContent, {
    approve,
    report: (done) => console.log(`✔ ${done}`),
  })
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
