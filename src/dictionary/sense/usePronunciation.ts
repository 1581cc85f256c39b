import { useEffect, useState } from 'react'
import { FirebaseStorageService } from '#/backend/FirebaseStorageService'
import { LanguageTables } from '#/core/LanguageTables'
import { useStore } from '#/core/useStore'
import { remove } from '#/platform/files'
import type { SearchedWord } from '../senses'
import { type DictionarySense, VerbaroService } from '../VerbaroService'

/** The path of a file in which the word is spoken: '' for none, undefined while it is fetched. */
export function usePronunciation(sense: DictionarySense, { word, language }: SearchedWord): string | undefined {
  const { logger } = useStore()
  const code = LanguageTables.ATOL[language] ?? ''
  const recording = language === 'ENGLISH' ? sense.phonetics?.[0]?.audioFileId : undefined
  const isSpoken = !!recording || LanguageTables.POLLY_LANGUAGES.includes(code)
  const [path, setPath] = useState(isSpoken ? undefined : '')

  useEffect(() => {
    if (!isSpoken) return setPath('')
    let isShown = true
    const sound = recording
      ? new VerbaroService(logger).audio(recording)
      : new FirebaseStorageService().audio(code, LanguageTables.ATOLLONG[language] ?? code, 'temp', word)
    sound
      .catch((error) => {
        logger.logInfo(error)
        return ''
      })
      .then((file = '') => isShown && setPath(file))
    return () => {
      isShown = false
      sound.then((file) => (file ? remove(file) : undefined)).catch(() => {})
    }
  }, [isSpoken, recording, code, language, word, logger])
  return path
}
