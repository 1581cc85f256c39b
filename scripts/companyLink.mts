import { createCipheriv, createHash, randomBytes } from 'node:crypto'
import type { SampleAccount } from '../local-cloud/content/readContent'

/** As `openssl enc -aes-256-cbc -md md5 -a` writes it, which the app reads. */
function encrypt(text: string, passPhrase: string): string {
  const salt = randomBytes(8)
  let derived: Buffer = Buffer.alloc(0)
  let block: Buffer = Buffer.alloc(0)
  while (derived.length < 48) {
    block = createHash('md5').update(block).update(passPhrase).update(salt).digest()
    derived = Buffer.concat([derived, block])
  }
  const cipher = createCipheriv('aes-256-cbc', derived.subarray(0, 32), derived.subarray(32, 48))
  return Buffer.concat([Buffer.from('Salted__'), salt, cipher.update(text, 'utf8'), cipher.final()]).toString('base64')
}

/** What a company mails to its people. With `directLogin` it signs in, else it begins the account's profile. */
export function companyLink(
  app: string,
  { uid, email, password }: Pick<SampleAccount, 'uid' | 'email' | 'password'>,
  more: ({ companyId: number } | { directLogin: true }) & { language?: string },
  passPhrase = '',
): string {
  const parameters = { mail: email, p: encrypt(password, passPhrase), language: 'en', uid, ...more }
  return `${app}/?${new URLSearchParams(Object.entries(parameters).map(([name, value]) => [name, `${value}`]))}`
}
