import type { DeliveredWord } from '#/backend/areas/words'
import type { LocalDatabaseService } from '#/storage/LocalDatabaseService'

/**
 * Stores words as they are delivered: "Transde" holds a word's translation into the language de, and "Phrasede" that
 * of its sentence. Each language is stored by itself, as a large course at once would hold the app up. The words come
 * last, so that none is ever without its translations.
 */
export async function storeWords(
  local: LocalDatabaseService,
  language: string,
  title: string,
  words: readonly DeliveredWord[],
): Promise<void> {
  const fields = new Set<string>()
  for (const word of words) for (const field in word) fields.add(field)

  for (const field of [...fields].filter((name) => name.startsWith('Trans'))) {
    const code = field.slice('Trans'.length)
    const sentence = `Phrase${code}`
    const translations: Record<string, { Word?: string; Phrase?: string }> = {}
    for (const word of words)
      if (word[field] !== undefined)
        translations[word.ID] = { Word: word[field] as string, Phrase: word[sentence] as string | undefined }
    await local.updateTranslationsInAsyncStorage(language, title, code, { [code]: translations })
    fields.delete(field)
    fields.delete(sentence)
  }

  const rows = words.map((word) => {
    const row: Record<string, unknown> = {}
    for (const field of fields) if (word[field] !== undefined) row[field] = word[field]
    return row
  })
  await local.updateWords(language, title, rows)
}
