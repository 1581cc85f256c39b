import { useEffect, useRef, useState } from 'react'
import { useReconnection } from '#/ui/useReconnection'
import type { DictionarySearchHit } from '../dictionaryRequests'

/** Debounce while the user types, in ms. */
const PAUSE = 300
export const SHORTEST = 2

/** Looks for words while a text is typed. Only the answer to the present text counts. */
export function useWordSearch(
  search: (text: string) => Promise<DictionarySearchHit[]>,
  onFound?: (text: string, hits: DictionarySearchHit[]) => void,
) {
  const [data, setData] = useState<DictionarySearchHit[]>([])
  const [loading, setLoading] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)
  const searchText = useRef('')
  const timeout = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(timeout.current), [])

  /** Makes the text the present one: what is still on its way for another doesn't count. */
  function begin(text: string, isSearched: boolean) {
    clearTimeout(timeout.current)
    searchText.current = text
    setHasFailed(false)
    setLoading(isSearched)
  }

  /** Searches without a pause, and however short the text is. */
  async function searchNow(text: string) {
    begin(text, true)
    // The service's client has logged its failure.
    const hits = await search(text).catch(() => undefined)
    if (text !== searchText.current) return
    setHasFailed(!hits)
    setData(hits ?? [])
    setLoading(false)
    if (hits) onFound?.(text, hits)
  }
  useReconnection(hasFailed, () => void searchNow(searchText.current))

  return {
    data,
    loading,
    hasFailed,
    searchNow,
    textChanged(text: string) {
      const isSearched = text.length >= SHORTEST
      begin(text, isSearched)
      if (isSearched) timeout.current = setTimeout(() => void searchNow(text), PAUSE)
      else setData([])
    },
    /** Shows what was found for a text in another way. */
    show(text: string, hits: DictionarySearchHit[]) {
      begin(text, false)
      setData(hits)
    },
  }
}
