import { useIsFocused } from '@react-navigation/native'
import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { BackButton } from '#/ui/buttons/BackButton'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'

/** Stands in for a screen that isn't there yet: its route's name, and the way back. */
export function PlainScreen({ navigation, route, children }: ScreenProps & { children?: ReactNode }) {
  // Draws it again when what covered it has gone.
  const isFocused = useIsFocused()
  return (
    <View style={styles.screen}>
      {isFocused && navigation.canGoBack() && <BackButton backFunction={navigation.goBack} color={COLORS.GRAY_400} />}
      <Heading center text={route.name} />
      {children}
    </View>
  )
}

const { COLORS, PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: PADDING_LARGE,
    backgroundColor: COLORS.LIGHT_GREY_1,
  },
})
