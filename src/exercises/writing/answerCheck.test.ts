import { ExerciseFunctions } from '#/core/ExerciseFunctions'
import { WordModel } from '#/core/records/WordModel'
import { compareWithClosest, findNextLetter, isAccepted } from './answerCheck'
import { SharedFunctions } from './SharedFunctions'

const answersTo = (Word: string) => SharedFunctions.GET_TRANSLATION_ANSWERS(WordModel.createFromObject({ Word }, 'en'))

test('GET_TRANSLATION_ANSWERS returns each alternative, then all of them in every order', () => {
  expect(answersTo('die Jugendliche; der Jugendliche')).toEqual([
    'die Jugendliche',
    ' der Jugendliche',
    'die Jugendliche;der Jugendliche',
    ' der Jugendliche;die Jugendliche',
  ])
})

test.each([
  ['Haus', ['Haus', 'Haus '], ['haus', 'Hauser', '']],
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

  ['(to) catch', ['catch', '(to) catch', 'to catch'], ['to', '']],
  ['der Mann (die Männer)', ['der Mann'], ['die Männer']],
  ['a (x); b', ['a;b', 'b;a', 'a', 'a (x)', 'b; a x'], ['x', 'a; a x']],
  ['(sich) freuen (über)', ['freuen', 'sich freuen', 'freuen über', 'sich freuen über'], ['', 'über']],
  ['un(e) ami(e) (m./f.)', ['un ami', 'une amie'], ['ami']],
  ['老师（男）；先生', ['老师', '先生', '老师男;先生'], ['男']],
  ['look (sth) up', ['look up', 'look  up'], ['lookup']],
  ['(hm)', ['(hm)'], ['']],

  ['Comment ça va ?', ['Comment ça va ?', 'Comment ça va', 'Commentça va ?', 'Comment ça va?'], ['Comment']],
  ['Où ?', ['Où ?', 'Où?', 'Où', 'O'], ['']],
  ['Где ?', ['Где', 'Где?'], ['']],
  // Greek has a question mark of its own, which looks like a semicolon.
  ['Τι κάνεις\u037e', ['Τι κάνεις', 'Τι κάνεις;', 'Τι κάνεις\u037e'], ['Τι']],
  ['« Oui »', ['« Oui »', '«Oui»'], ['« Oui']],

  // As word processors write it
  ['Ça\u00a0va\u202f?', ['Ça va ?', 'Ça va?'], ['Çava']],
  [' der  Hund ', ['der Hund'], ['derHund']],
  ['cafe\u0301', ['café'], ['cafe']],
  ['\u200fשלום\u200e', ['שלום'], []],
  ["l’ami; l'amie", ["l'ami", 'l’amie', "l'ami;l'amie"], ['lami']],
  ['می\u200cروم', ['میروم'], []],
  // Signs that only help to read
  ['كِتَاب', ['كِتَاب', 'كتاب'], ['كُتَاب']],
  ['軽油 (けいゆ)', ['軽油', 'けいゆ', '軽油 (けいゆ)'], ['油', 'いゆ']],
  ['食べる（たべる）; 食う', ['食べる', 'たべる', '食う;たべる'], ['べる', '食たべる']],
  ['飲(の)み物(もの)', ['飲み物', 'のみもの'], ['もの', 'み物']],
  ['1月（いちがつ）', ['1月', 'いちがつ'], ['がつ', '1いちがつ']],
  ['日本 (にほん／にっぽん)', ['日本', 'にほん', 'にっぽん'], []],
  ['二 (に)', ['二', 'に'], []],
  ['刷る（する）', ['刷る', 'する'], []],
  ['非常（に）', ['非常', '非常に'], ['に', '非に']],
  ['変（な）', ['変', '変な'], ['な']],
  ['勉強（する）', ['勉強', '勉強する'], ['する']],
  [
    '今日(きょう)は学校(がっこう)で友(とも)と本(ほん)を読(よ)む',
    ['今日は学校で友と本を読む', 'きょうはがっこうでともとほんをよむ'],
    [],
  ],
  ['молоко\u0301', ['молоко'], ['малоко']],

  ['der/die Jugendliche', ['der Jugendliche', 'die Jugendliche', 'der/die Jugendliche'], ['der', 'Jugendliche']],
  ['der Arzt / die Ärztin', ['der Arzt', 'die Ärztin'], ['die Arzt']],
  ['Lehrer/in', ['Lehrer', 'Lehrerin'], ['in']],
  ['der/die Lehrer/in', ['der Lehrer', 'die Lehrerin'], ['der', 'in', 'die Lehrer']],
  ['to look for / to search', ['to look for', 'to search'], ['to look']],
  ['look for / search', ['look for', 'search'], ['look']],
  ['hello/hi', ['hello', 'hi'], ['hellohi']],
  ['amigo/-a', ['amigo', 'amiga'], ['amigoa']],
  ['Wie geht es dir/Ihnen?', ['Wie geht es dir?', 'Wie geht es Ihnen?'], ['Wie geht es?']],
  ['Hi! / Hello!', ['Hi!', 'Hello!'], ['Hi!!']],
  ['search / look for sth.', ['search', 'look for sth.'], ['look']],

  ['obrigado(a)', ['obrigado', 'obrigada', 'obrigado(a)'], ['obrigad', 'a']],
  ['o(a) aluno(a)!', ['o aluno!', 'a aluna!'], ['aluna!']],
  ['Foto(apparat)', ['Foto', 'Fotoapparat'], ['Fotapparat', 'apparat']],
  ['colo(u)r', ['color', 'colour'], ['colur']],
])('of the answers to "%s", %j are right and %j wrong', (word, right, wrong) => {
  const accepted = [...right, ...wrong].filter((text) => isAccepted(text, word))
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

test.each([
  ['', 'Haus', 'H'],
  ['Ha', 'Haus', 'u'],
  ['Haus', 'Haus', ''],
  ['Hx', 'Haus', undefined],
  ['to c', '(to) catch', 'a'],
  ['doch', 'ja; doch', ''],
  ['ja', 'ja; doch', ';'],
  ['Ça ', 'Ça\u00a0va', 'v'],
])('after "%s", the next letter of "%s" is "%s"', (typed, word, letter) => {
  expect(findNextLetter(typed, word)).toBe(letter)
})

test('comparing an answer with nine alternatives takes less than a second', () => {
  const started = performance.now()
  compareWithClosest('wrong', answersTo('one;two;three;four;five;six;seven;eight;nine'))
  expect(performance.now() - started).toBeLessThan(1000)
})
