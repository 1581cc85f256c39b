import { ExerciseFunctions } from '#/core/ExerciseFunctions'
import { WordModel } from '#/core/records/WordModel'
import { compareWithClosest, isAccepted, normalise } from './answerCheck'
import { SharedFunctions } from './SharedFunctions'

const answersTo = (Word: string) => SharedFunctions.GET_TRANSLATION_ANSWERS(WordModel.createFromObject({ Word }, 'en'))

test('the alternatives come first, then all of them in each order', () => {
  expect(answersTo('die Jugendliche; der Jugendliche')).toEqual([
    'die Jugendliche',
    ' der Jugendliche',
    'die Jugendliche;der Jugendliche',
    ' der Jugendliche;die Jugendliche',
  ])
})

test.each([
  ['Haus', ['Haus'], ['haus', 'Haus ', 'Hauser', '']],
  ['Insel', ['lnsel', 'InseI'], ['insel']],
  ['die Jugendliche; der Jugendliche', ['der Jugendliche', 'der Jugendliche ; die Jugendliche'], ['Jugendliche']],
  ['x ; y', ['x ; y', 'x;y', 'y; x', 'y'], ['x y']],
  ['a; b; c', ['b ;c; a', 'c;b;a', 'b'], ['a;b']],
  ['a;', ['a', 'a;'], ['']],
  // More than can be listed in every order
  [
    'a;b;c;d;e;f;g (x);h;i',
    ['i;h;g (x);f;e;d;c;b;a', 'b;a;c;d;e;f;g;i;h', 'f'],
    ['a;b;c;d;e;f;g;h', 'a;a;b;c;d;e;f;g;h'],
  ],

  ['(to) catch', ['catch', '(to) catch'], ['to catch']],
  ['der Mann (die Männer)', ['der Mann'], ['die Männer']],
  ['a (x); b', ['a;b', 'b;a', 'a', 'a (x)'], ['x']],
  ['(sich) freuen (über)', ['freuen'], ['']],
  ['look (sth) up', ['look up', 'look  up'], ['lookup']],
  ['(hm)', ['(hm)'], ['']],

  ['Comment ça va ?', ['Comment ça va ?', 'Comment ça va', 'Commentça va ?'], ['Comment ça va?']],
  ['Où ?', ['Où ?', 'Où?', 'Où', 'O'], ['']],
  ['Где ?', ['Где', 'Где?'], ['']],
])('for "%s", %j are right and %j wrong', (word, right, wrong) => {
  const accepted = [...right, ...wrong].filter((text) => isAccepted(normalise(text), answersTo(word)))
  expect(accepted).toEqual(right)
})

const { checkCompareMode } = ExerciseFunctions
test.each([
  ['Hause', 'Haus', '=Haus -e', 0],
  ['Hus', 'Haus', '=H +a =us', 0],
  ['Hbus', 'Haus', '=H -b +a =us', 0],
  ['xyz', 'Haus', '-xyz +Haus', 1],
  ['b', 'ab; ba', '+a =b', 0],
  ['abc', 'xbyc; ab', '=ab -c', 0],
  ['', 'Haus', '+Haus', 1],
])('"%s" instead of "%s" is shown as %s', (typed, word, shown, mode) => {
  const difference = compareWithClosest(typed, answersTo(word))
  expect(difference.map(([operation, text]) => '-=+'[operation + 1] + text).join(' ')).toBe(shown)
  expect(checkCompareMode(difference)).toBe(mode)
})

test('nine alternatives are checked at once', () => {
  const started = performance.now()
  compareWithClosest('wrong', answersTo('one;two;three;four;five;six;seven;eight;nine'))
  expect(performance.now() - started).toBeLessThan(1000)
})
