import { WebView } from 'react-native-webview'

/** Shows a page of the web in all the room there is. */
export function WebPage({ address }: { address: string }) {
  return <WebView source={{ uri: address }} style={{ flex: 1 }} />
}
