import { PopupInfoCenter } from './PopupInfoCenter'
import { popupRoute } from './popupRoute'

/** With the parameter `closeOnX`, the x button goes back. */
export const NavigateablePopupCenter = popupRoute(PopupInfoCenter, ({ closeOnX, ...parameters }, goBack) =>
  closeOnX ? { ...parameters, xClose: goBack } : parameters,
)
