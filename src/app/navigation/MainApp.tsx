import { AppTabs } from './AppTabs'
import { stackOf } from './stackOf'

const InnerPopup = stackOf('InnerPopup', 'modal', { AppTabs })
const PopupStackFunc = stackOf('PopupStackFunc', 'popup', { InnerPopup })

/** Everything behind the sign-in: the tabs, the screens that cover them, the popups over both. */
export const MainApp = stackOf('MainApp', 'modal', { PopupStackFunc })
