import { View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { onHardwareBack } from '#/platform/device'
import { AD_SPACES } from '../courses/adSpaces'
import { Header } from '../layout/Header'
import { PromiseComponent } from '../PromiseComponent'
import { WebPage } from './WebPage'

/** Addresses also come from other users: only those of the web count. */
const isWebAddress = (address: unknown): address is string =>
  typeof address === 'string' && /^https?:\/\//i.test(address)

/** Shows the web page named by the route's `href`, or the product's own site. */
export class WebviewContainer extends PromiseComponent<ScreenProps<'WebviewContainer'>> {
  private stopListening: (() => void)[] = []
  private releaseBackKey = () => {}

  componentDidMount() {
    const { navigation } = this.props
    this.stopListening = [
      navigation.addListener('focus', () => {
        this.releaseBackKey = onHardwareBack(this.back)
      }),
      navigation.addListener('blur', () => this.releaseBackKey()),
    ]
  }

  componentWillUnmount() {
    this.releaseBackKey()
    for (const stop of this.stopListening) stop()
  }

  back = () => {
    this.props.navigation.goBack()
    return true
  }

  render() {
    const { store } = this
    const { href } = this.getNavigationParams()
    return (
      <View style={{ flex: 1 }}>
        <Header
          title={AppConfig.FORK_NAME}
          onBack={this.back}
          sponsorRight={store.sponsor}
          adSpace={AD_SPACES.WEBVIEW}
          logger={store.logger}
          colorPrimary={store.colorPrimary}
        />
        <WebPage address={isWebAddress(href) ? href : AppConfig.PRODUCT_SITE} />
      </View>
    )
  }
}
