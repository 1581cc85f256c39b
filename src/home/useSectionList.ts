import { useEffect, useMemo, useRef, useState } from 'react'
import type { SectionList } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { WORD_ROW_HEIGHT } from './WordRow'
import type { WordSection } from './wordChoice'

export const SECTION_HEADER_HEIGHT = 82

/** For a list that opens at one of its sections. While it isn't there, nothing is scrolled. */
export function useSectionList(sections: readonly WordSection[], firstId: string, isThere: boolean) {
  const list = useRef<SectionList<WordModel, WordSection>>(null)
  const [hasToScroll, setHasToScroll] = useState(true)
  const offsets = useMemo(() => {
    let top = 0
    return sections.map(({ data }) => {
      const own = top
      top += SECTION_HEADER_HEIGHT + data.length * WORD_ROW_HEIGHT
      return own
    })
  }, [sections])

  useEffect(() => {
    if (!hasToScroll || !isThere || sections.length === 0) return
    const sectionIndex = sections.findIndex(({ id }) => id === firstId)
    // The list has to be laid out first.
    const timer = setTimeout(() => {
      setHasToScroll(false)
      if (sectionIndex > 0)
        list.current?.scrollToLocation({ sectionIndex, itemIndex: 0, viewOffset: 0, animated: false })
    })
    return () => clearTimeout(timer)
  }, [hasToScroll, isThere, sections, firstId])

  return {
    list,
    getItemLayout: (_: unknown, index: number) => layoutOf(sections, offsets, index),
    scrollAgain: () => setHasToScroll(true),
  }
}

/** The height and place of an item. `index` also counts a header and an end for each section, as the list does. */
function layoutOf(sections: readonly WordSection[], offsets: readonly number[], index: number) {
  let first = 0
  for (const [number, { data }] of sections.entries()) {
    const rest = index - first
    if (rest === 0) return { index, length: SECTION_HEADER_HEIGHT, offset: offsets[number] }
    const offset = offsets[number] + SECTION_HEADER_HEIGHT + (rest - 1) * WORD_ROW_HEIGHT
    if (rest <= data.length) return { index, length: WORD_ROW_HEIGHT, offset }
    if (rest === data.length + 1) return { index, length: 0, offset }
    first += data.length + 2
  }
  return { index, length: 0, offset: 0 }
}
