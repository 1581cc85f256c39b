import { fitText } from './fitWords'

const option = { width: 240, height: 40 }

test.each([
  ['der Hund', 18],
  ['die Geschwindigkeitsbegrenzung; das Tempolimit', 13],
  ['die Geschwindigkeits-begrenzung; das Tempo-limit', 15],
  ['犬', 18],
  [undefined, 18],
  ['とても長い日本語の文章は空白がなくても二行に分けられます', 16],
  ['เครื่องดื่มและของหวานที่ร้านกาแฟ', 16],
  ['a text that is much too long for an option, whatever the size of its letters; it is cut, but never tiny', 11],
])('fitText gives "%s" in an option the size %i', (text, size) => expect(fitText(text, 18, option)).toBe(size))
