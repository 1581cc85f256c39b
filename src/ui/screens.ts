import type { Screens } from '#/app/navigation/screens'

export const uiScreens: Screens = {
  NavigateablePopupBottom: () =>
    import('./popups/NavigateablePopupBottom').then((module) => module.NavigateablePopupBottom),
  NavigateablePopupCenter: () =>
    import('./popups/NavigateablePopupCenter').then((module) => module.NavigateablePopupCenter),
  WebviewContainer: () => import('./web/WebviewContainer').then((module) => module.WebviewContainer),
}
