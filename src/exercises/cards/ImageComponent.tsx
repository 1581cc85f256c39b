import { type ReactNode, useEffect, useState } from 'react'
import { Image, ImageBackground, type ImageStyle, type StyleProp } from 'react-native'
import type { WordModel } from '#/core/records/WordModel'
import { onFilesStored } from '#/platform/storedFiles'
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

/** Returns props that load a missing picture again whenever files have arrived. */
function useTries() {
  const [tries, setTries] = useState(0)
  const [isMissing, setMissing] = useState(false)
  useEffect(() => {
    if (isMissing) return onFilesStored(() => setTries((count) => count + 1))
  }, [isMissing])
  return { key: tries, onError: () => setMissing(true), onLoad: () => setMissing(false) }
}

/** A word's picture; nothing for a word without one. */
export function ImageComponent({ word, style, borderRadius = 0, children, ...radii }: Props) {
  const uri = fileAddress(word.getPicture())
  const { key, ...reports } = useTries()
  if (!uri) return null
  const rounded = [style, Object.fromEntries(corners.map((corner) => [corner, radii[corner] || borderRadius]))]
  return children ? (
    <ImageBackground key={key} {...reports} source={{ uri }} style={rounded} imageStyle={rounded}>
      {children}
    </ImageBackground>
  ) : (
    <Image key={key} {...reports} source={{ uri }} style={rounded} />
  )
}
