import type { Screens } from '#/core/routes'
import type { Closable } from '#/core/waitingPopups'
import type { PopupInfoBottomProps } from './popups/PopupInfoBottom'
import type { PopupInfoCenterProps } from './popups/PopupInfoCenter'

declare module '#/core/routes' {
  interface ScreenParameters {
    NavigateablePopupBottom: Partial<PopupInfoBottomProps> & Closable
    NavigateablePopupCenter: Partial<PopupInfoCenterProps> & { closeOnX?: unknown } & Closable
    /** Shows the product's own site when it is given nothing. */
    WebviewContainer: { href?: string } | undefined
  }
}

export const uiScreens = {
  NavigateablePopupBottom: () =>
    import('./popups/NavigateablePopupBottom').then((module) => module.NavigateablePopupBottom),
  NavigateablePopupCenter: () =>
    import('./popups/NavigateablePopupCenter').then((module) => module.NavigateablePopupCenter),
  WebviewContainer: () => import('./web/WebviewContainer').then((module) => module.WebviewContainer),
} satisfies Screens
