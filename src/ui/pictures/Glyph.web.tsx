import { StyleSheet, Text } from 'react-native'
import appIcons from './appIconDrawings.json'
import type { GlyphProps } from './Glyph'
import icons from './iconDrawings.json'

const drawings = { ...icons, ...appIcons } as Record<number, { viewBox: string; d: string }>

/** Drawn, as some browsers take no fonts: there, every icon would be the same box. */
export function Glyph({ code, style }: GlyphProps) {
  const { viewBox, ...path } = drawings[code]
  return (
    <Text aria-hidden style={[styles.line, style]}>
      <svg aria-hidden viewBox={viewBox} fill="currentColor" style={letter}>
        <path {...path} />
      </svg>
    </Text>
  )
}

const styles = StyleSheet.create({ line: { lineHeight: 0 } })
/** It takes the room of a letter. */
const letter = { height: '1em', marginBlock: '0.0575em', verticalAlign: '-0.18em', overflow: 'visible' }
