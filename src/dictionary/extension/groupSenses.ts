import type { DictionarySense } from '../dictionaryRequests'
import { isShown, type SenseGroup } from '../senses'

const FIRST = ['', 'verb']
const placeOf = ({ title }: SenseGroup) => (FIRST.includes(title) ? FIRST.indexOf(title) : FIRST.length)

/** Groups senses by part of speech: first those without one, then verbs, then the others as they come. */
export function groupSenses(senses: readonly DictionarySense[], codes: readonly string[]): SenseGroup[] {
  const groups = new Map<string, SenseGroup>()
  for (const sense of senses) {
    if (!isShown(sense, codes)) continue
    const title = sense.pos?.[0] ?? ''
    const group = groups.get(title) ?? { title, data: [] }
    group.data.push(sense)
    groups.set(title, group)
  }
  return [...groups.values()].sort((one, other) => placeOf(one) - placeOf(other))
}
