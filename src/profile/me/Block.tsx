import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'

/** A part of the profile. */
export function Block({ title, end, children }: { title?: string; end?: ReactNode; children: ReactNode }) {
  return (
    <View style={styles.block}>
      {title && (
        <View style={styles.title}>
          <HeadingSmall text={title} style={styles.titleText} />
          {end}
        </View>
      )}
      {children}
    </View>
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  block: { paddingVertical: PADDING_MEDIUM, backgroundColor: COLORS.WHITE },
  title: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: HORIZONTAL_PADDING,
    paddingBottom: PADDING_MEDIUM,
  },
  titleText: { flex: 1 },
})
