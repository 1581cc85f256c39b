/**
 * The other forms by which a word is found, as "houses" and "kleine". A word without a list has the regular ones, a list
 * that begins with "+" adds to them, and any other one takes their place. German adjectives have their endings always.
 */
export function formsOf(code: string, kind: string, name: string, list = ''): string[] {
  const isRegular = !list || list.startsWith('+') || (code === 'de' && kind === 'adjective')
  const regular = isRegular && ONE_WORD.test(name) ? REGULAR[`${code} ${kind}`]?.(name) : []
  return [...(regular ?? []), ...list.replace(/^\+/, '').split(', ')]
}

const ONE_WORD = /^\p{L}+$/u

const withS = (word: string) =>
  /(s|x|z|ch|sh)$/.test(word) ? `${word}es` : `${word.replace(/(?<=[^aeiou])y$/, 'ie')}s`

const REGULAR: Record<string, ((word: string) => string[]) | undefined> = {
  'en noun': (noun) => [withS(noun)],
  'en verb': (verb) => {
    const past = `${verb.replace(/(?<=[^aeiou])y$/, 'i').replace(/e$/, '')}ed`
    return [withS(verb), past, `${verb.replace(/(?<=[^eoy])e$/, '')}ing`]
  },
  'de adjective': (adjective) => {
    // "rosa" and "prima" never change.
    if (/[aio]$/.test(adjective)) return []
    const stem = adjective
      .replace(/^hoch$/, 'hoh')
      .replace(/e$/, '')
      .replace(/(?<=[^aeiou])el$/, 'l')
      .replace(/(?<=au|eu)er$/, 'r')
    return ['e', 'er', 'en', 'es', 'em'].map((ending) => stem + ending)
  },
  'de verb': (verb) => {
    const stem = verb.replace(/e?n$/, '')
    const e = /([dt]|[^aeiouäöülrhmn][mn]|ch[mn])$/.test(stem) ? 'e' : ''
    const you = /[sßxz]$/.test(stem) ? 't' : `${e}st`
    const ge = /^(be|emp|ent|er|ge|miss|über|unter|ver|zer)|ieren$/.test(verb) ? '' : 'ge'
    return [`${stem}e`, stem + you, ...['t', 'te', 'ten'].map((ending) => stem + e + ending), `${ge}${stem}${e}t`]
  },
}
