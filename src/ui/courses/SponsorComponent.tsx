import {
  ActivityIndicator,
  Image,
  type ImageResizeMode,
  type ImageStyle,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native'
import { EVENT_NAMES } from '#/core/eventNames'
import type { Logger } from '#/core/Logger'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { addressOf, exists } from '#/platform/files'
import { PromiseComponent } from '../PromiseComponent'
import { AD_SPACES, type AdSpace, logoOf } from './adSpaces'

interface Props {
  sponsor: SponsorModel
  adSpace?: AdSpace
  logger: Logger
  style?: StyleProp<ImageStyle>
  styleContainer?: StyleProp<ViewStyle>
  resizeMode?: ImageResizeMode
  transparentBackground?: boolean
  /** For screens that count the views of their logos themselves. */
  preventLogging?: boolean
}

interface State {
  mode: 'LOADING' | 'LOADED' | 'ERROR'
  /** Where the logo lies on the device; '' leaves the frame empty. */
  path: string
}

/** A sponsor's logo. It is chosen once: give it a `key` to show another sponsor. */
export class SponsorComponent extends PromiseComponent<Props, State> {
  static readonly AD_SPACES = AD_SPACES
  state: State = { mode: 'LOADING', path: '' }

  componentDidMount() {
    void this.load()
  }

  private async load() {
    const { sponsor, adSpace, logger, preventLogging } = this.props
    const logo = logoOf(sponsor, adSpace)
    if (!logo) return this.setState({ mode: 'ERROR' })

    const path = `SponsorLogos/${logo}`
    const isThere = () => exists(path).catch(() => false)
    if (!(await isThere())) {
      const { FirebaseStorageService } = await import('#/backend/FirebaseStorageService')
      await new FirebaseStorageService().downloadSponsorLogo(logo)
      if (!(await isThere())) return this.setState({ mode: 'LOADED' })
    }
    // Nobody has seen the logo of a component that is gone: React calls back for the others only.
    this.setState({ mode: 'LOADED', path }, () => {
      if (!preventLogging)
        logger.logEvent(EVENT_NAMES.SPONSOR_LOGO_SHOWN, {
          AD_SPACE: adSpace,
          SPONSOR_ID: sponsor.getSponsorID(),
          SPONSOR_NAME: sponsor.getName(),
        })
    })
  }

  render() {
    const { sponsor, style, styleContainer, resizeMode = 'contain', transparentBackground } = this.props
    const { mode, path } = this.state
    if (mode === 'ERROR') return <View />

    const backgroundColor = transparentBackground ? 'transparent' : sponsor.getColor()
    return (
      <View style={[mode === 'LOADING' && styles.waiting, styleContainer, { backgroundColor }]}>
        {mode === 'LOADING' && <ActivityIndicator size="small" color="rgba(0,0,0,0.5)" />}
        {path !== '' && <Image source={{ uri: addressOf(path) }} resizeMode={resizeMode} style={style} />}
      </View>
    )
  }
}

const styles = StyleSheet.create({ waiting: { alignItems: 'center', justifyContent: 'center' } })
