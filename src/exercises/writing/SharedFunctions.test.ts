import { SharedFunctions } from './SharedFunctions'

test.each([
  ['anna.b+news@mail.example.com', true],
  ['a@b.c', true],
  ['anna@example', false],
  ['anna@example..com', false],
  ['anna@my_host.com', false],
  ['an na@example.com', false],
  ['änna@example.com', false],
  ['"anna"@example.com', false],
  ['anna@[127.0.0.1]', false],
  ['', false],
])('VERIFY_MAIL for "%s" returns %s', (text, isValid) => expect(SharedFunctions.VERIFY_MAIL(text)).toBe(isValid))
