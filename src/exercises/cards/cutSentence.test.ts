import { cutSentence, directionOf } from './cutSentence'
import { cleanToken } from './translateToken'

test.each([
  ["#C'est# l'homme.", ["C'", 'est', "l'", 'homme.'], ["C'", 'est', "l'", 'homme'], 'ltr'],
  ['¿Qué_ tal (hoy)?', ['¿Qué', 'tal', '(hoy)?'], ['Qué', 'tal', 'hoy'], 'ltr'],
  ['–\u00a0Guten Tag!', ['–\u00a0Guten', 'Tag!'], ['Guten', 'Tag'], 'ltr'],
  ['„Sitz“…', ['„Sitz“…'], ['Sitz'], 'ltr'],
  ['«\u00a0Oui\u00a0!\u00a0»', ['«\u00a0Oui\u00a0!\u00a0»'], ['Oui'], 'ltr'],
  ['أين حذائي؟', ['أين', 'حذائي؟'], ['أين', 'حذائي'], 'rtl'],
  ['هذه #شجرة#.', ['هذه', 'شجرة.'], ['هذه', 'شجرة'], 'rtl'],
])('the words of "%s" are looked up without their punctuation', (sentence, pieces, words, direction) => {
  expect(cutSentence(sentence)).toEqual(pieces)
  expect(pieces.map(cleanToken)).toEqual(words)
  expect(directionOf(sentence)).toBe(direction)
})
