import { useRef, useState } from 'react'
import type { View } from 'react-native'
import type { Logger } from '#/core/Logger'
import { isRightToLeft } from '#/texts/texts'
import { cleanToken, translateToken } from './translateToken'

interface LookUp {
  sentence: string
  index: number
  /** In the block, under the middle of the piece. Missing until there is something to show there. */
  anchor?: { x: number; y: number }
  /** Missing while the dictionary is being asked. */
  translations?: string
}

/** An answer that comes sooner shows without a spinner before it. */
const SPINNER_AFTER = 100

/** Looks up pieces of the sentences in a block. Only the latest one counts; closing it discards its answer. */
export function useLookUp(language: string, logger: Logger) {
  const block = useRef<View>(null)
  const latest = useRef(0)
  const [lookUp, setLookUp] = useState<LookUp>()

  function close() {
    latest.current++
    setLookUp(undefined)
  }

  /** Ends when the answer is there. */
  async function search(sentence: string, { text, index, element }: { text: string; index: number; element: View }) {
    close()
    const word = cleanToken(text)
    const area = block.current
    if (!word || !area) return
    const number = latest.current
    const show = (more: Partial<LookUp>) => {
      if (number === latest.current) setLookUp({ sentence, index, ...more })
    }
    show({})
    const anchor = await new Promise<LookUp['anchor']>((resolve) =>
      element.measureLayout(area, (x, y, width, height) => resolve({ x: x + width / 2, y: y + height })),
    )
    const spinner = setTimeout(() => show({ anchor }), SPINNER_AFTER)
    const translations = await translateToken(word, language, logger)
    clearTimeout(spinner)
    show({ anchor, translations: translations.join(isRightToLeft() ? '، ' : ', ') })
  }

  return { block, lookUp, search, close }
}
