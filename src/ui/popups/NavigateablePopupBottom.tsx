import { PopupInfoBottom } from './PopupInfoBottom'
import { popupRoute } from './popupRoute'

export const NavigateablePopupBottom = popupRoute(PopupInfoBottom)
