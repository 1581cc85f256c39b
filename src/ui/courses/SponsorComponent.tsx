import { useEffect, useEffectEvent } from 'react'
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
import type { SponsorModel } from '#/core/records/SponsorModel'
import { useStore } from '#/core/useStore'
import { addressOf, exists } from '#/platform/files'
import { useLoaded } from '../useLoaded'
import { useReconnection } from '../useReconnection'
import { type AdSpace, logoOf } from './adSpaces'

interface Props {
  sponsor: SponsorModel
  adSpace?: AdSpace
  style?: StyleProp<ImageStyle>
  styleContainer?: StyleProp<ViewStyle>
  resizeMode?: ImageResizeMode
  transparentBackground?: boolean
  /** For screens that count the views of their logos themselves. */
  preventLogging?: boolean
}

/** A sponsor's logo. */
export function SponsorComponent(props: Props) {
  const { sponsor, adSpace, style, styleContainer, resizeMode = 'contain', transparentBackground } = props
  const { logger } = useStore()
  const logo = logoOf(sponsor, adSpace)
  const path = `SponsorLogos/${logo}`

  const {
    value: shownPath,
    failure,
    retry,
  } = useLoaded(async () => {
    const isThere = () => exists(path).catch(() => false)
    if (!logo || (await isThere())) return path
    const { FirebaseStorageService } = await import('#/backend/FirebaseStorageService')
    await new FirebaseStorageService().downloadSponsorLogo(logo)
    return (await isThere()) ? path : ''
  }, [path])
  useReconnection(shownPath === '', retry)

  const logView = useEffectEvent(() => {
    if (!logo || props.preventLogging) return
    const [id, name] = [sponsor.getSponsorID(), sponsor.getName()]
    logger.logEvent(EVENT_NAMES.SPONSOR_LOGO_SHOWN, { AD_SPACE: adSpace, SPONSOR_ID: id, SPONSOR_NAME: name })
  })
  // Each logo that comes onto the screen is one view.
  useEffect(() => {
    if (shownPath) logView()
  }, [shownPath])

  if (!logo) return <View />
  const isLoading = shownPath === undefined && !failure
  const backgroundColor = transparentBackground ? 'transparent' : sponsor.getColor()
  return (
    <View style={[isLoading && styles.waiting, styleContainer, { backgroundColor }]}>
      {isLoading && <ActivityIndicator size="small" color="rgba(0,0,0,0.5)" />}
      {!failure && !!shownPath && (
        <Image source={{ uri: addressOf(shownPath) }} resizeMode={resizeMode} style={style} />
      )}
    </View>
  )
}

const styles = StyleSheet.create({ waiting: { alignItems: 'center', justifyContent: 'center' } })
