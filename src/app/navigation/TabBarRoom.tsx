import type { ReactNode } from 'react'
import { View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { TAB_BAR_HEIGHT } from '#/ui/ScreenMetrics'

export const useTabBarHeight = () => TAB_BAR_HEIGHT + useSafeAreaInsets().bottom

/** Wraps what is shown above the tab bar. */
export const TabBarRoom = ({ children }: { children: ReactNode }) => (
  <View style={{ flex: 1, marginBottom: useTabBarHeight() }}>{children}</View>
)
