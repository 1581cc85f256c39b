import { Platform } from 'react-native'

/**
 * What a text takes as its `fontFamily` for one of the app's fonts (assets/fonts). Phones have the files built in.
 * A browser fetches a face when a page first uses it, and shows the system's font until then.
 */
export function fontFamily(name: string): string {
  if (Platform.OS !== 'web') return name
  const style = document.createElement('style')
  style.textContent = `@font-face{font-family:${name};src:url(/fonts/${name}.woff2);font-display:swap;font-weight:1 1000}`
  document.head.append(style)
  return `${name}, System`
}
