import { View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { AD_SPACES } from '../courses/adSpaces'
import { Header } from '../layout/Header'
import { WebPage } from './WebPage'

/** Addresses also come from other users: only those of the web count. */
const isWebAddress = (address: unknown): address is string =>
  typeof address === 'string' && /^https?:\/\//i.test(address)

/** Shows the web page named by the route's `href`, or the product's own site. */
export function WebviewContainer({ navigation, route }: ScreenProps<'WebviewContainer'>) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const sponsor = useStore((store) => store.sponsor)
  const href = route.params?.href
  return (
    <View style={{ flex: 1 }}>
      <Header
        title={AppConfig.FORK_NAME}
        onBack={() => navigation.goBack()}
        sponsorRight={sponsor}
        adSpace={AD_SPACES.WEBVIEW}
        colorPrimary={colorPrimary}
      />
      <WebPage address={isWebAddress(href) ? href : AppConfig.PRODUCT_SITE} />
    </View>
  )
}
