import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { CIRCLE_RISE, CountdownCircle } from './CountdownCircle'
import { ProgressBar } from './ProgressBar'

interface Props {
  title: string
  /** Seconds left, and the share of the phase that is over. */
  number: number
  fill: number
  colorPrimary: string
  /** The height of the grey area, as a multiple of the title's. */
  height: number
  children: ReactNode
  /** Below the grey area, as high as the title. */
  footer?: ReactNode
}

/** A phase of a match in which nothing is asked. */
export function PhaseFrame({ title, number, fill, colorPrimary, height, children, footer }: Props) {
  return (
    <View style={styles.screen}>
      <View style={styles.band}>
        <Heading center text={title} />
      </View>
      <View style={{ flex: height }}>
        <View style={styles.area}>
          <ProgressBar fill={fill} color={colorPrimary} />
          <View style={styles.content}>{children}</View>
        </View>
        <View style={styles.circle}>
          <CountdownCircle number={number} colorPrimary={colorPrimary} />
        </View>
      </View>
      {footer && <View style={styles.band}>{footer}</View>}
    </View>
  )
}

const { COLORS } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, paddingTop: ScreenMetrics.statusBarHeight, backgroundColor: COLORS.WHITE },
  band: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingBottom: 8 },
  area: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_2 },
  content: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingTop: CIRCLE_RISE },
  circle: { position: 'absolute', top: -CIRCLE_RISE, start: 0, end: 0, alignItems: 'center' },
})
