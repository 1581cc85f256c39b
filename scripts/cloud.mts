import { readFileSync } from 'node:fs'
import type { SampleAccount } from '../local-cloud/content/readContent'
import { checkFolderIsFree } from '../local-cloud/folderLock'
import type { Cloud } from '../local-cloud/server'

export const cloudFolder = '.cloud'
/** Browsers keep a user's data by port, and phones look for the cloud of `npm start` and `npm run dev` at 8790. */
export const cloudPort = Number(process.env.PORT || 8790)

export function warnOfOtherPort({ port }: Cloud) {
  if (port === cloudPort) return
  console.warn(`
Port ${cloudPort} is taken, so the cloud uses ${port} this time. PORT=8791 before the command chooses a lasting one.`)
}

/** Await it before anything else is done. Another window may have the cloud already: one line says so. */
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
