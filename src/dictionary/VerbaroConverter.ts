import type { PersonalWord } from '#/backend/areas/dictionary'
import { LanguageTables } from '#/core/LanguageTables'
import type { DictionarySense } from './dictionaryRequests'

const firstText = (texts: string[] | null | undefined) => texts?.[0] || undefined

/** Converts a sense to a word to be learnt. It gets its ID when stored. */
export const VerbaroConverter = {
  verbaroWhateverToWord(
    sense: DictionarySense,
    word: string,
    link: string,
    languageCode: string,
  ): Partial<PersonalWord> {
    const { id, definition = '', examples, imageFileId = '', distractors = [], phonetics, translations } = sense
    const isEnglish = languageCode === 'en'
    const recording = isEnglish && phonetics?.[0]?.audioFileId
    const record: Partial<PersonalWord> = {
      ID: 1,
      Word: word,
      // Examples and definitions are English.
      Phrase: isEnglish ? (examples?.[0]?.text ?? definition) : '',
      Picture: imageFileId,
      Link: link,
      Definition: definition,
      Distractors: distractors,
      ...(id && { Misc: id }),
    }
    if (recording) record.VerbaroAudio = recording
    else if (LanguageTables.POLLY_LANGUAGES.includes(languageCode)) record.FirebaseAudio = word

    for (const [name, texts] of Object.entries(translations ?? {})) {
      const code = LanguageTables.ATOL[name]
      const text = firstText(texts)
      if (code && text && (code !== languageCode || text !== word)) record[`Trans${code}`] = text
    }
    return record
  },
}
