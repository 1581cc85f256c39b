import type { ComponentProps } from 'react'
import { StyleConstants } from '#/ui/StyleConstants'
import { ListElement as Row } from '../search/ListElement'

/** A found word. Its arrow points the same way in every layout. */
export const ListElement = (props: ComponentProps<typeof Row>) => (
  <Row {...props} arrow="ios-arrow-forward" wordSize={StyleConstants.FONT_SIZES.TITLE} />
)
