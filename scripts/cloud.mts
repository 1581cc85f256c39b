import { readFileSync } from 'node:fs'
import type { SampleAccount } from '../local-cloud/content/readContent'
import { checkFolderIsFree } from '../local-cloud/ownFolder'

export const cloudFolder = '.cloud'
/** Where a phone or an emulator finds the cloud of `npm start` and `npm run dev`. */
export const cloudPort = 8790

/** To be awaited before anything else is done. Another window may have the cloud already: one line says so. */
export const checkCloudIsFree = () =>
  checkFolderIsFree(cloudFolder).catch((error: Error) => {
    console.error(error.message)
    process.exit(1)
  })

export const sampleAccounts = (): SampleAccount[] =>
  JSON.parse(readFileSync('local-cloud/content/accounts.json', 'utf8'))

export const describeAccounts = () =>
  sampleAccounts()
    .map(({ email, password, note }) => `  ${email}  ${password}  (${note})`)
    .join('\n')
