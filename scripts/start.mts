import { startCloud } from '../local-cloud/server'
import { build, type Edition, editions } from './build.mts'
import { checkCloudIsFree, cloudFolder, cloudPort, describeAccounts, warnOfOtherPort } from './cloud.mts'
import { findProject, readDotEnv } from './settings.mts'

readDotEnv()
const edition = (process.env.EXPO_PUBLIC_FORK || 'quorvo') as Edition
if (!editions.includes(edition)) throw new Error(`EXPO_PUBLIC_FORK knows ${editions.join(' and ')}`)
const project = findProject()

await checkCloudIsFree()
console.log('Building the app (the first time takes a minute) …')
const appFolder = `dist/web-${edition}`
await build('web', edition, appFolder, process.env)

const cloud = await startCloud({ port: cloudPort, dataFolder: cloudFolder, appFolder })
warnOfOtherPort(cloud)
console.log(`
The app runs at  ${cloud.url}

${
  project
    ? `It talks to the Firebase project "${project}", and knows the accounts of that alone.`
    : `Sign in with
${describeAccounts()}

Mails and pushes that would go out: ${cloud.url}/outbox`
}
Ctrl+C ends it.`)

process.on('SIGINT', async () => {
  await cloud.close()
  process.exit(0)
})
