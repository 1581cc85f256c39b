import { useEffect, useState } from 'react'

export type EmojiCategory = 'people' | 'nature' | 'food' | 'activities' | 'travel' | 'objects' | 'symbols' | 'flags'

interface EmojiTable {
  /** Short names by category, both in the order of the board. */
  categories: Record<EmojiCategory, string[]>
  /** What is drawn for a short name. */
  glyphs: Map<string, string>
}

let loaded: EmojiTable | undefined
let loading: Promise<EmojiTable> | undefined

/**
 * Names, and their places in the lists, travel between devices: entries of `emojiTable.json` are never renamed, moved or
 * taken out.
 */
export function loadEmojis(): Promise<EmojiTable> {
  loading ??= import('./emojiTable.json').then(({ default: entries }) => {
    const split = Object.entries(entries).map(([category, list]) => [category, list.map((entry) => entry.split(' '))])
    const lists = split as [EmojiCategory, [name: string, glyph: string][]][]
    loaded = {
      categories: Object.fromEntries(lists.map(([category, list]) => [category, list.map(([name]) => name)])) as Record<
        EmojiCategory,
        string[]
      >,
      glyphs: new Map(lists.flatMap(([, list]) => list)),
    }
    return loaded
  })
  // A later call tries again.
  loading.catch(() => {
    loading = undefined
  })
  return loading
}

/** The table, loaded with the first emoji that is shown. */
export function useEmojis(): EmojiTable | undefined {
  const [emojis, setEmojis] = useState(loaded)
  useEffect(() => {
    if (emojis) return
    let isShown = true
    loadEmojis().then(
      (table) => isShown && setEmojis(table),
      (error) => console.warn('The emojis could not be loaded', error),
    )
    return () => {
      isShown = false
    }
  }, [emojis])
  return emojis
}
