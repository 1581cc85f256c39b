/*
 * Centres its content in the free space, and builds on that a ready message for a missing
 * connection.
 */
import type { ReactNode } from 'react'
import { Image, StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'

/** Stands where found words would be. */
export const Notice = ({ children }: { children: ReactNode }) => <View style={styles.notice}>{children}</View>

export const NoConnection = () => (
  <Notice>
    <Image source={require('../../../assets/img/no-connection.png')} style={styles.noConnection} />
    <RegularText center text={t('MESSAGE__NO_CONNECTION')} />
  </Notice>
)

const { PADDING_LARGE } = StyleConstants

/**
 * With flex 1 the notice fills what its parent leaves free, so its content is centred only as far
 * as the parent itself has height.
 */
const styles = StyleSheet.create({
  notice: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: PADDING_LARGE, padding: PADDING_LARGE },
  noConnection: { width: 78, height: 60 },
})
