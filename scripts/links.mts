// npm run links -- [address of the app] [--language vi] [--people people.json]
// Prints the links that companies mail to their people; without a list of these, for the sample accounts of the local cloud.
// The app follows a link's language, not the phone's.
import { readFileSync } from 'node:fs'
import { parseArgs } from 'node:util'
import { findRunning } from '../local-cloud/folderLock'
import { cloudFolder, cloudPort, sampleAccounts } from './cloud.mts'
import { companyLink } from './companyLink.mts'
import { readDotEnv } from './settings.mts'

readDotEnv()
const passPhrase = process.env.EXPO_PUBLIC_REGISTRATION_LINK_PASS_PHRASE
const {
  values: { language, people },
  positionals: [app = (await findRunning(cloudFolder)) ?? `http://localhost:${cloudPort}`],
} = parseArgs({
  allowPositionals: true,
  options: { language: { type: 'string', default: 'en' }, people: { type: 'string' } },
})
const find = (mail: string) => {
  const account = sampleAccounts().find(({ email }) => email === mail)
  if (!account) throw new Error(`No sample account has the mail ${mail}`)
  return account
}

if (people) {
  for (const { companyId, ...account } of JSON.parse(readFileSync(people, 'utf8')))
    console.log(`${account.email}\n${companyLink(app, account, { companyId, language }, passPhrase)}\n`)
  process.exit()
}
console.log(`
Emil begins with the account that his company has made:
${companyLink(app, find('emil@clinic.example'), { companyId: 100002, language }, passPhrase)}

Clara signs in without typing:
${companyLink(app, find('clara@hotels.example'), { directLogin: true, language }, passPhrase)}
`)
