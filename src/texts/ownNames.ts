import brand from '#/basics/brand.json'

/** What all tables say, downloaded ones too, and what the app says in its place. */
const names: Record<string, string> = {
  'info@quorvo.example': brand.mail,
  'Quorvo Business': brand.t8feldor.name,
  Quorvo: brand.quorvo.name,
}
const written = /info@quorvo\.example|Quorvo Business|Quorvo/g
const isRenamed = Object.entries(names).some(([name, own]) => name !== own)

/** Most texts call both editions Quorvo. These, which the one for professions shows, mean the other. */
const ofOtherEdition = /^ALERT_(BUSINESS_)?LOGIN__/
const isForProfessions = process.env.EXPO_PUBLIC_FORK === 't8feldor'

export function withOwnNames<Texts extends Readonly<Record<string, string>>>(texts: Texts): Texts {
  if (!isRenamed) return texts
  const own = (key: string, text: string) => {
    const isOfThisApp = isForProfessions && !ofOtherEdition.test(key)
    return text.replace(written, (name) => names[isOfThisApp && name === 'Quorvo' ? 'Quorvo Business' : name])
  }
  return Object.fromEntries(Object.entries(texts).map(([key, text]) => [key, own(key, text)])) as Texts
}
