/** What stands before and after the word in its sentence: "#Hello#, how are you?". */
export function splitSentence(phrase: string): [before: string, after: string] {
  const first = phrase.indexOf('#')
  const last = phrase.lastIndexOf('#')
  const parts = first < last ? [phrase.slice(0, first), phrase.slice(last + 1)] : [phrase, '']
  return parts.map((part) => part.replaceAll('_', '')) as [string, string]
}
