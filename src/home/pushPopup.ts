import { StackActions } from '@react-navigation/native'
import type { ScreenParameters } from '#/core/routes'
import type { HomeStart } from './useHomeStart'

type Popup = 'NavigateablePopupBottom' | 'NavigateablePopupCenter'

/** On top of whatever popup is open: what nobody has answered must not vanish. */
export const pushPopup = <Name extends Popup>(
  { navigation, store }: Pick<HomeStart, 'navigation' | 'store'>,
  name: Name,
  parameters: ScreenParameters[Name],
): void => navigation.dispatch(StackActions.push(name, { colorPrimary: store.colorPrimary, ...parameters }))
