import { useCallback, useEffect, useRef, useState } from 'react'
import type { ScrollView, ScrollViewProps, View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'

/** How far above the word that is heard the text begins. */
const LEAD = 110

/** Knows where each word of a text stands, and moves the text to what is to be read. */
export function useTextScroll() {
  const scroll = useRef<ScrollView>(null)
  const visible = useRef({ top: 0, height: 0 })
  const places = useRef<{ top: number; element: View }[]>([])
  /** The word that is heard, which may still have to find its place. */
  const followed = useRef<number>(undefined)
  const [translation, setTranslation] = useState<{ top: number; bottom: number }>()
  const scrollTo = useCallback((y: number) => scroll.current?.scrollTo({ y: Math.max(0, y) }), [])

  // The text has grown by now, if it had to.
  useEffect(() => {
    if (!translation) return
    const { top, height } = visible.current
    const end = StyleConstants.HORIZONTAL_PADDING + translation.bottom + 5
    if (end > top + height) scrollTo(end - height)
    else if (translation.top < top) scrollTo(translation.top - height / 2)
  }, [translation, scrollTo])

  return {
    view: {
      onLayout({ nativeEvent }) {
        visible.current.height = nativeEvent.layout.height
      },
      scrollEventThrottle: 50,
      onScroll({ nativeEvent }) {
        visible.current.top = nativeEvent.contentOffset.y
      },
    } satisfies ScrollViewProps,
    scroll,
    /** Words are drawn again only when they look different, so this stays the same. */
    onPlace: useCallback(
      (index: number, top: number, element: View) => {
        places.current[index] = { top, element }
        if (index === followed.current) scrollTo(top - LEAD)
      },
      [scrollTo],
    ),
    elementOf: (index: number): View | undefined => places.current[index]?.element,

    /** Scrolls to the word that is heard; without one, to the end of the text. */
    follow(index?: number) {
      followed.current = index
      if (index === undefined) scroll.current?.scrollToEnd()
      else scrollTo((places.current[index]?.top ?? 0) - LEAD)
    },
    showWord(index: number) {
      const { top, height } = visible.current
      const own = places.current[index]?.top ?? 0
      if (own < top || own > top + height) scrollTo(own - height / 2)
    },
    showTranslation: (top: number, bottom: number) => setTranslation({ top, bottom }),
  }
}
