import { createHmac, randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import fs from 'node:fs'
import path from 'node:path'

/** The key that signs this cloud's tokens: made with the data folder, never leaves it. */
export function signingKey(dataFolder: string): Buffer {
  const file = path.join(dataFolder, 'signing.key')
  if (!fs.existsSync(file)) {
    fs.mkdirSync(dataFolder, { recursive: true })
    fs.writeFileSync(`${file}.part`, randomBytes(32), { mode: 0o600 })
    fs.renameSync(`${file}.part`, file)
  }
  return fs.readFileSync(file)
}

const encode = (json: object) => Buffer.from(JSON.stringify(json)).toString('base64url')
const signatureOf = (text: string, key: Buffer) => createHmac('sha256', key).update(text).digest('base64url')

export function sign(claims: object, key: Buffer): string {
  const text = `${encode({ alg: 'HS256', typ: 'JWT' })}.${encode(claims)}`
  return `${text}.${signatureOf(text, key)}`
}

/** The claims of a token that this key has signed, else null. */
export function readSigned(token: unknown, key: Buffer): unknown {
  if (typeof token !== 'string') return null
  const [header, claims, signature] = token.split('.')
  if (!isSame(signature ?? '', signatureOf(`${header}.${claims}`, key))) return null
  return JSON.parse(Buffer.from(claims, 'base64url').toString())
}

function isSame(a: string, b: string): boolean {
  return a.length === b.length && timingSafeEqual(Buffer.from(a), Buffer.from(b))
}

function derive(password: string, salt: string): Promise<string> {
  return new Promise((resolve, reject) => {
    scrypt(password, salt, 32, { N: 4096 }, (error, key) => (error ? reject(error) : resolve(key.toString('base64'))))
  })
}

export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(12).toString('base64')
  return `${salt}:${await derive(password, salt)}`
}

export async function isPassword(password: string, hash: string): Promise<boolean> {
  const [salt, key] = hash.split(':')
  return isSame(await derive(password, salt), key)
}
