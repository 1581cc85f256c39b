import * as crypto from './crypto'

const text = 'Zoë 日本'

test('hashes and Base64 follow their standards', () => {
  expect(crypto.sha256(text)).toBe('634e8d1e62f4f78a009b24972a3107e5111f657f7290764e6670dfc9330f6b9b')
  expect(crypto.md5(text)).toBe('4be2cb14a196c8d8705c1d53c8894af7')
  expect(crypto.hmacSha256(text, 'key ü')).toBe('413db317c8508dd26ec41e811184c0c9e5dffe9a76d3436216d74639e7f7e83a')
  expect(crypto.base64Encode(text)).toBe('Wm/DqyDml6XmnKw=')
  expect(crypto.base64Decode('Wm/DqyDml6XmnKw=')).toBe(text)
})

test('decryptAes reads texts from OpenSSL, and encryptAes returns a new one each time', () => {
  // printf '%s' 'Zoë 日本' | openssl enc -aes-256-cbc -md md5 -a -A -pass pass:0F1E2D
  expect(crypto.decryptAes('U2FsdGVkX19YMmw2Ux0+W/vJQFFDkbq4iN0NfYiqcRk=', '0F1E2D')).toBe(text)

  const [first, second] = [crypto.encryptAes(text, '0F1E2D'), crypto.encryptAes(text, '0F1E2D')]
  expect(first).toMatch(/^U2FsdGVkX1/)
  expect(first).not.toBe(second)
  expect([first, second].map((made) => crypto.decryptAes(made, '0F1E2D'))).toEqual([text, text])

  expect(() => crypto.decryptAes(first, 'another')).toThrow()
  expect(() => crypto.decryptAes(crypto.base64Encode(text), '0F1E2D')).toThrow()
})
