// npm run upload -- folder [--confirm]
// Brings a folder of content into the Firebase project that .env names, else into the cloud that runs on this machine.
// What takes something away from learners is to be confirmed.
import { execSync } from 'node:child_process'
import { createInterface } from 'node:readline/promises'
import { parseArgs } from 'node:util'
import { localProject, ownerOf, type Project } from '../cloud/ownerOf'
import { uploadContent } from '../cloud/uploadContent'
import { ownerToken } from '../local-cloud/ownerHandler'
import { findRunning } from '../local-cloud/ownFolder'
import { cloudFolder } from './cloud.mts'
import { findProject, readDotEnv } from './settings.mts'

readDotEnv()

const samples = 'local-cloud/content'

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

async function ask(): Promise<boolean> {
  const terminal = createInterface({ input: process.stdin, output: process.stdout })
  const answer = await terminal.question('Is all of this meant? Then type "yes": ')
  terminal.close()
  return answer.trim().toLowerCase() === 'yes'
}

try {
  const {
    values: { confirm },
    positionals: [named],
  } = parseArgs({ allowPositionals: true, options: { confirm: { type: 'boolean' } } })
  const id = findProject()
  if (id && !named) throw new Error(`Which folder? npm run upload -- ../my-content. The samples are in ${samples}.`)
  const folder = named ?? samples
  const project = id ? readProject(id) : await findLocal()
  console.log(id ? `To the project "${id}"` : `To the cloud of this machine, at ${project.databaseUrl}`)
  await uploadContent(ownerOf(project), folder, {
    report: (done) => console.log(`✔ ${done}`),
    async approve({ news, losses }) {
      for (const line of news) console.log(line)
      if (losses.length === 0) return true
      console.log(
        `\nLook at this once more, as learners would lose by it:\n${losses.map((line) => `- ${line}`).join('\n')}\n`,
      )
      if (confirm || process.stdin.isTTY) return confirm || ask()
      console.log(`If all of it is meant: npm run upload -- ${folder} --confirm`)
      return false
    },
  })
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
