/**
 * Tells of each text on screen, or further down in a list, whose letters are cut, lie outside of their button, run into
 * another text or break a word in its middle. It runs in the browser, which gets this function alone.
 */
export function findCutTexts(): string[] {
  /** A text may lie by so many pixels outside its box: what is drawn of letters is smaller than their line. */
  const LINE_SLACK = 4
  const WORDS = /[\p{L}\p{M}\p{N}'’]+/gu
  /** These scripts write without blanks and may begin a new line inside a run of letters. */
  const WITHOUT_BLANKS = /[\p{sc=Thai}\p{sc=Han}\p{sc=Hiragana}\p{sc=Katakana}\p{sc=Hangul}]/u

  const isInline = (element: Element) => getComputedStyle(element).display === 'inline'
  const rangeOf = (node: Node, start = 0, end = node.childNodes.length) => {
    const range = document.createRange()
    range.setStart(node, start)
    range.setEnd(node, end)
    return range
  }
  const middleOf = ({ left, top, width, height }: DOMRect) => [left + width / 2, top + height / 2] as const

  const isList = (element: Element) =>
    /auto|scroll/.test(getComputedStyle(element).overflowY) && element.scrollHeight > element.clientHeight
  function listAround(element: Element) {
    let list = element.parentElement
    while (list && !isList(list)) list = list.parentElement
    return list
  }
  function isOnTop(element: Element): boolean {
    const [x, y] = middleOf(element.getBoundingClientRect())
    const list = listAround(element)
    const around = list?.getBoundingClientRect()
    if (list && around && (y < around.top || y > around.bottom)) return isOnTop(list)
    return element.contains(document.elementFromPoint(x, y))
  }

  const blocks = new Set<Element>()
  const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
  while (walker.nextNode()) {
    let block = walker.currentNode.parentElement
    if (!block?.checkVisibility() || !/\S/.test(walker.currentNode.textContent ?? '')) continue
    while (block.parentElement && isInline(block)) block = block.parentElement
    blocks.add(block)
  }
  const shown = [...blocks].filter(
    (block) =>
      block.clientWidth > 0 &&
      block.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
      isOnTop(block),
  )

  function missingPixels(block: Element) {
    const text = rangeOf(block).getBoundingClientRect()
    const button = block.closest('[role=button], [role=tab]')?.getBoundingClientRect()
    const { left, right } = button ?? { left: 0, right: innerWidth }
    return Math.max(
      block.scrollWidth - block.clientWidth,
      getComputedStyle(block).overflowY === 'hidden' ? block.scrollHeight - block.clientHeight : 0,
      left - text.left,
      text.right - right,
      button ? Math.max(button.top - text.top, text.bottom - button.bottom) - LINE_SLACK : 0,
    )
  }

  function findBrokenWord(block: Element) {
    const texts = document.createTreeWalker(block, NodeFilter.SHOW_TEXT)
    while (texts.nextNode()) {
      const node = texts.currentNode as Text
      for (const { 0: word, index } of node.data.matchAll(WORDS)) {
        if (WITHOUT_BLANKS.test(word)) continue
        const letters = [...rangeOf(node, index, index + word.length).getClientRects()]
        if (letters.some(({ top }) => Math.abs(top - letters[0].top) > LINE_SLACK)) return word
      }
    }
  }

  const lines = shown.map((block) => [...rangeOf(block).getClientRects()])
  const touches = (a: DOMRect, b: DOMRect) =>
    Math.min(a.right, b.right) - Math.max(a.left, b.left) > LINE_SLACK &&
    Math.min(a.bottom, b.bottom) - Math.max(a.top, b.top) > 2 * LINE_SLACK
  const findNeighbour = (index: number) =>
    shown.find(
      (other, place) =>
        place > index &&
        listAround(other) === listAround(shown[index]) &&
        !shown[index].contains(other) &&
        lines[index].some((line) => lines[place].some((otherLine) => touches(line, otherLine))),
    )

  return shown.flatMap((block, index) => {
    const missing = missingPixels(block)
    const broken = findBrokenWord(block)
    const neighbour = findNeighbour(index)
    return [
      ...(missing > 1 ? [`${Math.round(missing)} px missing: ${block.textContent}`] : []),
      ...(broken ? [`"${broken}" broken: ${block.textContent}`] : []),
      ...(neighbour ? [`runs into "${neighbour.textContent}": ${block.textContent}`] : []),
    ]
  })
}
