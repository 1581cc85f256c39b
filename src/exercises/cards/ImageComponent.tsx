import type { ReactNode } from 'react'
import { Image, ImageBackground, type ImageStyle, type StyleProp } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { fileAddress } from './wordFiles'

const corners = [
  'borderTopLeftRadius',
  'borderTopRightRadius',
  'borderBottomLeftRadius',
  'borderBottomRightRadius',
] as const

interface Props extends Partial<Record<(typeof corners)[number], number>> {
  word: WordModel
  style?: StyleProp<ImageStyle>
  borderRadius?: number
  /** Lie over the picture. */
  children?: ReactNode
}

/** A word's picture; nothing for a word without one. */
export function ImageComponent({ word, style, borderRadius = 0, children, ...radii }: Props) {
  const uri = fileAddress(word.getPicture())
  if (!uri) return null
  const rounded = [style, Object.fromEntries(corners.map((corner) => [corner, radii[corner] || borderRadius]))]
  return children ? (
    <ImageBackground source={{ uri }} style={rounded} imageStyle={rounded}>
      {children}
    </ImageBackground>
  ) : (
    <Image source={{ uri }} style={rounded} />
  )
}
