import type { ReactNode } from 'react'
import { ImageBackground, Pressable } from 'react-native'
import { setTestID } from '#/ui/setTestID'
import { StickerTable } from '../stickers'
import { Pulse } from './Pulse'

interface Props {
  /** A number that this app doesn't know draws nothing. */
  stickerNumber: number
  size?: number
  animated?: boolean
  touchable?: boolean
  stickerPressed?: (stickerNumber: number) => void
  /** Drawn on the picture, in its middle. */
  children?: ReactNode
  testID?: string
}

export function Sticker(props: Props) {
  const { stickerNumber, size = 130, animated, touchable, stickerPressed, children, testID = '' } = props
  const entry = StickerTable[stickerNumber]
  if (!entry) return null
  const sticker = (
    <Pulse isOn={animated}>
      <ImageBackground
        {...setTestID(testID)}
        source={entry.src}
        resizeMode="contain"
        style={{ width: size, height: size, alignItems: 'center', justifyContent: 'center' }}
      >
        {children}
      </ImageBackground>
    </Pulse>
  )
  if (!touchable) return sticker
  return (
    <Pressable
      role="button"
      aria-label={entry.name.replaceAll('_', ' ')}
      onPress={() => stickerPressed?.(stickerNumber)}
      style={({ pressed }) => pressed && { opacity: 0.7 }}
    >
      {sticker}
    </Pressable>
  )
}
