import { splitSentence } from './sentenceGap'

test.each([
  ['#Hello#, how are you?', '', ', how are you?'],
  ['Ich rufe dich #an#.', 'Ich rufe dich ', '.'],
  ['Ich #rufe# dich #an#.', 'Ich ', '.'],
  ['_Wir_ helfen den #Kindern#', 'Wir helfen den ', ''],
  ['Ohne Lücke', 'Ohne Lücke', ''],
])('splitSentence cuts "%s" into "%s" and "%s"', (phrase, before, after) =>
  expect(splitSentence(phrase)).toEqual([before, after]),
)
