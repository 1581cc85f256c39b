import { StyleConstants } from '#/ui/StyleConstants'
import { type ListElementProps, ListElement as Row } from '../search/ListElement'

/** A found word. Its arrow points the same way in every layout. */
export const ListElement = (props: ListElementProps) => (
  <Row {...props} isArrowFixed wordSize={StyleConstants.FONT_SIZES.TITLE} />
)
