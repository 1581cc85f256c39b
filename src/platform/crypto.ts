import { cbc } from '@noble/ciphers/aes.js'
import { hmac } from '@noble/hashes/hmac.js'
import { md5 as md5Bytes } from '@noble/hashes/legacy.js'
import { sha256 as sha256Bytes } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { getRandomBytes } from 'expo-crypto'

export const sha256 = (text: string): string => bytesToHex(sha256Bytes(utf8ToBytes(text)))
export const md5 = (text: string): string => bytesToHex(md5Bytes(utf8ToBytes(text)))
export const hmacSha256 = (text: string, key: string): string =>
  bytesToHex(hmac(sha256Bytes, utf8ToBytes(key), utf8ToBytes(text)))

/** Unpredictable bytes, for passwords and ids. */
export const randomBytes = (count: number): Uint8Array => getRandomBytes(count)

export function bytesToBase64(bytes: Uint8Array): string {
  let binary = ''
  // In slices: a call can't take as many arguments as a picture has bytes.
  for (let at = 0; at < bytes.length; at += 8192) binary += String.fromCharCode(...bytes.subarray(at, at + 8192))
  return btoa(binary)
}
export const base64ToBytes = (text: string): Uint8Array => Uint8Array.from(atob(text), (char) => char.charCodeAt(0))

/** Base64 of the text's UTF-8 form. */
export const base64Encode = (text: string): string => bytesToBase64(utf8ToBytes(text))
/** Throws when `text` isn't Base64. */
export const base64Decode = (text: string): string => new TextDecoder().decode(base64ToBytes(text))

// The salted form of OpenSSL's `enc -aes-256-cbc -md md5`, which the receivers of these texts read.
const marker = utf8ToBytes('Salted__')

function cipher(passPhrase: string, salt: Uint8Array) {
  const secret = utf8ToBytes(passPhrase)
  let derived: Uint8Array = new Uint8Array()
  let block: Uint8Array = new Uint8Array()
  while (derived.length < 48) {
    block = md5Bytes(concatBytes(block, secret, salt))
    derived = concatBytes(derived, block)
  }
  return cbc(derived.subarray(0, 32), derived.subarray(32, 48))
}

/** Every call draws a new salt, so equal texts give different results. */
export function encryptAes(text: string, passPhrase: string): string {
  const salt = randomBytes(8)
  return bytesToBase64(concatBytes(marker, salt, cipher(passPhrase, salt).encrypt(utf8ToBytes(text))))
}

/** Throws when the text is damaged or was made with another pass phrase. */
export function decryptAes(text: string, passPhrase: string): string {
  const bytes = base64ToBytes(text)
  if (!marker.every((byte, index) => bytes[index] === byte)) throw new Error('Not an encrypted text')
  const plain = cipher(passPhrase, bytes.slice(8, 16)).decrypt(bytes.slice(16))
  return new TextDecoder('utf-8', { fatal: true }).decode(plain)
}
