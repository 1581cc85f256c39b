import { useRef, useState } from 'react'
import type { Logger } from '#/core/Logger'
import { useOnce } from '#/ui/useOnce'
import { loadHyphenation } from '../cards/hyphenation'
import type { DraggableWordPartControls } from './DraggableWordPart'
import { chooseForm, cutIntoParts, makePuzzle, type Puzzle, placePart } from './wordParts'

interface Options {
  text: string
  isTransliteration?: boolean
  courseLanguage: string
  logger: Logger
  /** `revealed`: the learner had the last part placed. */
  onSolved(revealed: boolean): void
  /** The learner has asked for help. */
  onHelp(): void
}

/** Pause after each part of the solution, in ms. */
const PAUSE = 150

/** A word in parts, which the learner places one after another. */
export function useWordPuzzle({ text, isTransliteration, courseLanguage, logger, onSolved, onHelp }: Options) {
  const [puzzle, setPuzzle] = useState(() => makePuzzle({ parts: [], wordEnds: [] }))
  // The puzzle as the last tap has left it, even if that isn't rendered yet: the next tap is judged by it.
  const latest = useRef(puzzle)
  const tiles = useRef<(DraggableWordPartControls | null)[]>([])
  const running = useRef({ help: false, solution: false })
  const isGone = useRef(false)

  function change(next: Puzzle) {
    latest.current = next
    setPuzzle(next)
  }

  useOnce(() => {
    isGone.current = false
    const begin = (hyphenate?: (word: string) => string[]) => {
      if (isGone.current) return
      change(makePuzzle(cutIntoParts(chooseForm(text), { hyphenate, isTransliteration })))
    }
    if (isTransliteration) begin()
    else
      loadHyphenation(courseLanguage).then(begin, (error) => {
        logger.logWarning(error)
        begin()
      })
    return () => {
      isGone.current = true
    }
  })

  const isOpen = () => !isGone.current && latest.current.placed < latest.current.parts.length

  function place(part: number, revealed = false) {
    const changed = isOpen() && placePart(latest.current, part)
    if (!changed) return
    change(changed)
    if (!isOpen()) onSolved(revealed)
  }

  function pointToNext() {
    const { order, placed } = latest.current
    return tiles.current[order.indexOf(placed)]?.animateHelp()
  }

  async function help() {
    if (running.current.help || !isOpen()) return
    running.current.help = true
    onHelp()
    await pointToNext()
    running.current.help = false
  }

  async function showSolution() {
    if (running.current.solution || !isOpen()) return
    running.current.solution = true
    onHelp()
    while (isOpen()) {
      const next = latest.current.placed
      await pointToNext()
      // The learner may have been quicker.
      if (latest.current.placed === next) place(next, true)
      await new Promise((resolve) => setTimeout(resolve, PAUSE))
    }
    running.current.solution = false
  }

  return { puzzle, tiles, place, help, showSolution }
}
