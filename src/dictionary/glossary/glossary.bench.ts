import { findTerms, pairsOf } from './terms'

const TERMS = 5000
const ROUNDS = 200

function medianTime(run: () => unknown): number {
  const times = Array.from({ length: ROUNDS }, () => {
    const start = performance.now()
    run()
    return performance.now() - start
  })
  return times.sort((one, other) => one - other)[ROUNDS / 2]
}

/** What a search costs, against looking for the text and nothing else. */
export async function benchGlossary() {
  const terms = Array.from({ length: TERMS }, (_, index) => ({
    Transde: `Werkzeug Nummer ${index}`,
    Transen: `tool number ${index}`,
  }))
  const pairs = pairsOf(terms, 'de', 'en')
  const plain = () => {
    let found = 0
    for (const { Transde, Transen } of terms)
      if (Transde.includes('number 77') || Transen.includes('number 77')) found++
    return found
  }
  const search = () => findTerms(pairs, 'Number 77')
  plain()
  search()
  return [{ name: 'a search in a glossary, to includes', ratio: medianTime(search) / medianTime(plain), aim: 1.5 }]
}
