import brand from '#/basics/brand.json'

/** What all tables say, downloaded ones too, and what the app says in its place. */
const names: Record<string, string> = {
  'info@quorvo.example': brand.mail,
  'Quorvo Business': brand.t8feldor.name,
  Quorvo: brand.quorvo.name,
}
const written = /info@quorvo\.example|Quorvo Business|Quorvo/g
const isRenamed = Object.entries(names).some(([name, own]) => name !== own)

export function withOwnNames<Texts extends Readonly<Record<string, string>>>(texts: Texts): Texts {
  if (!isRenamed) return texts
  const own = (text: string) => text.replace(written, (name) => names[name])
  return Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, own(text)])) as Texts
}
