import { startCloud } from '../local-cloud/server'
import { checkCloudIsFree, cloudFolder, cloudPort, describeAccounts, warnOfOtherPort } from './cloud.mts'
import { startMetro } from './metro.mts'

await checkCloudIsFree()
const cloud = await startCloud({ port: cloudPort, dataFolder: cloudFolder })
const metro = await startMetro({ cloudUrl: cloud.url, port: 8081, output: 'inherit', settings: process.env })
warnOfOtherPort(cloud)
console.log(`
The app runs at  ${metro.url}  and reloads on change.

Sign in with
${describeAccounts()}`)

process.on('SIGINT', async () => {
  metro.close()
  await cloud.close()
  process.exit(0)
})
