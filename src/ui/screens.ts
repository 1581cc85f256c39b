import type { Screens } from '#/app/navigation/screens'

export const uiScreens: Screens = {
  NavigateablePopupBottom: () => import('./NavigateablePopupBottom').then((module) => module.NavigateablePopupBottom),
  NavigateablePopupCenter: () => import('./NavigateablePopupCenter').then((module) => module.NavigateablePopupCenter),
  WebviewContainer: () => import('./WebviewContainer').then((module) => module.WebviewContainer),
}
