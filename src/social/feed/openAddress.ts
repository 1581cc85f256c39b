import type { Navigation } from '#/core/navigationRef'
import { openLink } from '#/platform/links'
import { isIos } from '#/platform/system'

/** Shows a page that a sponsor's button names: on iOS outside the app, elsewhere within it. */
export function openAddress(navigation: Navigation, address: string) {
  if (isIos()) void openLink(address)
  else navigation.navigate('Webview', { href: address })
}
