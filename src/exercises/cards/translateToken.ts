import { AppConfig } from '#/core/AppConfig'
import { LanguageTables } from '#/core/LanguageTables'
import type { Logger } from '#/core/Logger'
import { VerbaroService } from '#/dictionary/VerbaroService'
import { getCurrentLocale } from '#/texts/texts'

/** The dash begins a turn of a dialogue. */
const MARKS = /^–\s|[.,;:?¿!¡"„“”«»…،؛؟।*{}()]/g

const COMMA = /[,،] |、/

/** A piece of a sentence as the dictionary knows it. */
export const cleanToken = (token: string): string => token.replace(MARKS, '').trim()

/** Whether the dictionary knows the learner's language. */
export const canTranslate = (): boolean => Boolean(LanguageTables.LTOA[getCurrentLocale()])

/**
 * What a word of the course's language means to the learner: the first translation of each sense, each once. Nothing when
 * the dictionary can't be asked.
 */
export async function translateToken(word: string, language: string, logger: Logger): Promise<string[]> {
  const learnersCode = getCurrentLocale()
  const courseCode = LanguageTables.LLONGTOL[language] ?? ''
  const { senses = [] } = await new VerbaroService(logger)
    .senses(
      word,
      LanguageTables.LTOA[courseCode] ?? '',
      [learnersCode, courseCode],
      AppConfig.POSES,
      AppConfig.STANDARD_DICTIONARIES,
    )
    .catch(() => ({ senses: [] }))
  const name = LanguageTables.LTOA[learnersCode] ?? ''
  const translations = senses.flatMap((sense) => sense.translations?.[name]?.[0] || [])
  // A phrase has a single translation, whose commas are its own.
  if (translations.length < 2) return translations
  // One may name several, as "do, na" beside "na, przy".
  return [...new Set(translations.flatMap((translation) => translation.split(COMMA)))]
}
