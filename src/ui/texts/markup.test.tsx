import { fireEvent, render, screen } from '@testing-library/react-native'
import { ReplaceTextHelper } from './ReplaceTextHelper'
import { TermsAndConditionsBoldComponent } from './TermsAndConditionsBoldComponent'

/** The shown text, with its marked parts in brackets. */
function shown(element: React.ReactElement) {
  const read = (node: unknown): string => {
    if (typeof node === 'string') return node
    if (Array.isArray(node)) return node.map(read).join('')
    const { type, children } = node as { type: string; children: unknown[] | null }
    const inner = (children ?? []).map((child) =>
      type === 'Text' && typeof child !== 'string' ? `[${read(child)}]` : read(child),
    )
    return type === 'Text' ? `${inner.join('')}|` : inner.join('')
  }
  return read(render(element).toJSON()).replaceAll('|]', ']')
}

test.each([
  ['You need @bold@more practice@bold@ in Colours.', 'You need [more practice] in Colours.|'],
  ['Say hello to @bold@Mara@bold@!', 'Say hello to [Mara]!|'],
  ['Tap @bold@here and now', 'Tap [here and now]|'],
  ['A @link@rule@link@', 'A @link@rule@link@|'],
])('setBoldPart turns "%s" into "%s"', (text, result) =>
  expect(shown(ReplaceTextHelper.setBoldPart(text))).toBe(result),
)

test('breakLinesAndSetBoldPart starts a new line at each "@newline@"', () => {
  const text = 'Tap @bold@Allow@bold@ next.@newline@You can change it later.'
  expect(shown(ReplaceTextHelper.breakLinesAndSetBoldPart(text))).toBe('Tap [Allow] next.|You can change it later.|')
})

test('a sentence with two links calls only the handler of the pressed one', () => {
  const rules = jest.fn()
  const privacy = jest.fn()
  const text = 'Tap @buttonName@ to accept the @link@rules@link@ and our @link@privacy notes@link@.'
  const sentence = <TermsAndConditionsBoldComponent text={text} buttonName="$& save" onPressLink1={rules} />
  expect(shown(sentence)).toBe('Tap $& save to accept the [rules] and our privacy notes.|')

  render(<TermsAndConditionsBoldComponent text={text} onPressLink1={rules} onPressLink2={privacy} />)
  fireEvent.press(screen.getByText('privacy notes'))
  expect(rules).not.toHaveBeenCalled()
  expect(privacy).toHaveBeenCalledTimes(1)
})
