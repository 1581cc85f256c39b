import { readFileSync } from 'node:fs'

export const cloudFolder = '.cloud'
/** Where a phone or an emulator finds the cloud of `npm start` and `npm run dev`. */
export const cloudPort = 8790

interface Account {
  uid: string
  email: string
  password: string
  note?: string
}

export const sampleAccounts = (): Account[] => JSON.parse(readFileSync('local-cloud/content/accounts.json', 'utf8'))

export const describeAccounts = () =>
  sampleAccounts()
    .map(({ email, password, note }) => `  ${email}  ${password}${note ? `  (${note})` : ''}`)
    .join('\n')
