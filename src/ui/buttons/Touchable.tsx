import { type Context, createContext, type Ref, useContext } from 'react'
import { Platform, Pressable, type PressableProps, ScrollView, type View } from 'react-native'
import { isLayoutRightToLeft } from '#/platform/device'

interface Props extends PressableProps {
  ref?: Ref<View>
  ripple?: string
}

/** Only Android answers a touch with a ripple; elsewhere a pressed button has to change its own look. */
export const HAS_RIPPLE = Platform.OS === 'android'

// A browser waits before it shows a press, phones don't.
const atOnce = Platform.OS === 'web' ? { delayPressIn: 0 } : undefined

type Scrolling = { horizontal: boolean } | null
/** How the nearest `ScrollView` scrolls. React Native's types lack it, and browsers have none. */
const ScrollContext = (ScrollView as { Context?: Context<Scrolling> }).Context ?? createContext<Scrolling>(null)

/**
 * In right-to-left layouts, an iPhone misplaces the buttons of a row that scrolls: the slightest move of a finger would
 * count as leaving them.
 */
const ROWS_ARE_MISPLACED = Platform.OS === 'ios' && isLayoutRightToLeft()
const ANYWHERE_BESIDE = { left: 1e5, right: 1e5 }

/** The part of a button that reacts to presses. */
export function Touchable({ ripple, role = 'button', 'aria-selected': isSelected, ...others }: Props) {
  // In a browser, a button can't be selected, only pressed.
  const state = Platform.OS === 'web' && role === 'button' ? 'aria-pressed' : 'aria-selected'
  const isInRow = !!useContext(ScrollContext)?.horizontal
  return (
    <Pressable
      role={role}
      {...{ [state]: isSelected }}
      android_ripple={ripple ? { color: ripple } : undefined}
      {...atOnce}
      pressRetentionOffset={ROWS_ARE_MISPLACED && isInRow ? ANYWHERE_BESIDE : undefined}
      {...others}
    />
  )
}
