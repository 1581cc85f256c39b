import { useEffect, useRef, useState } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { MediaPlayer } from '#/lessons/MediaPlayer'
import { useMedia } from '#/lessons/useMedia'
import { addressOf } from '#/platform/files'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { PlaceholderVertical } from '#/ui/layout/PlaceholderVertical'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { Loading } from '#/ui/progress/Loading'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'
import { useBackKey } from '#/ui/useBackKey'
import { pullMilestoneTrigger, triggerLabel } from './milestoneTriggers'
import { useMilestone } from './useMilestone'
import { VideoHelper } from './VideoHelper'

/** The others would leave the session in the middle. */
const OFFERED = ['duzuduver', 'url', 'urlWithUserInfo']

/** Celebrates a goal that the round has reached. Only its continue button goes on with the session. */
export function MilestoneScreen({ navigation, route }: ScreenProps<'MilestoneScreen'>) {
  const { milestone, continueSession } = route.params
  const store = useStore()
  const hasGoneOn = useRef(false)
  const goOn = () => {
    if (!hasGoneOn.current) continueSession()
    hasGoneOn.current = true
  }
  useBackKey(goOn)
  const texts = useMilestone(milestone, 'screen', goOn)
  if (!texts) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />

  const trigger = milestone.getDataTrigger()?.find(({ type }) => OFFERED.includes(type))
  const film = milestone.getVideoPath()
  const picture = milestone.getDataImage()
  return (
    <View style={styles.screen}>
      <ScrollView contentContainerStyle={styles.content}>
        <Heading center text={texts.title} />
        {film ? (
          <MilestoneFilm path={film} navigation={navigation} />
        ) : (
          !!picture && <Image source={{ uri: addressOf(picture) }} resizeMode="contain" style={styles.picture} />
        )}
        <RegularText center text={texts.text} style={{ color: COLORS.DARK_GREY_2 }} />
      </ScrollView>
      <SafeAreaContainer>
        {trigger && (
          <>
            <ButtonPrimary
              text={triggerLabel(trigger)}
              colorPrimary={store.colorPrimary}
              buttonPressed={() => {
                pullMilestoneTrigger(store, navigation, trigger, milestone).catch((error) =>
                  store.logger.logWarning(error),
                )
              }}
            />
            <PlaceholderVertical height={8} />
          </>
        )}
        <ButtonPrimary text={t('GLOBAL_BUTTON__CONTINUE')} colorPrimary={store.colorPrimary} buttonPressed={goOn} />
      </SafeAreaContainer>
    </View>
  )
}

interface FilmProps {
  path: Readonly<Record<string, string>>
  navigation: ScreenProps['navigation']
}

function MilestoneFilm({ path, navigation }: FilmProps) {
  const { user } = useStore()
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    const choose = (resolution: string) => {
      const streams = VideoHelper.setCorrectVideoURLs(path, resolution, 'hls_')
      const { videoURIs, videoResolution } = streams.videoResolution
        ? streams
        : VideoHelper.setCorrectVideoURLs(path, resolution, '')
      setAddress(videoURIs[videoResolution] ?? '')
    }
    new AsyncStorageService().getUserSetDefaultVideoResolution(user.getId()).then(choose, () => choose(''))
  }, [path, user])
  return address === undefined ? <View style={styles.film} /> : <SignedFilm path={address} navigation={navigation} />
}

function SignedFilm({ path, navigation }: { path: string; navigation: ScreenProps['navigation'] }) {
  const { player, pause } = useMedia(path, 'itself')
  const latest = useRef(pause)
  latest.current = pause
  useEffect(() => navigation.addListener('blur', () => latest.current()), [navigation])
  return (
    <MediaPlayer player={player} loadingText={t('LOADING__LOADING_ELLIPSIS')} fadeOutAfter={2000} style={styles.film} />
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_LARGE } = StyleConstants
const { vw } = ScreenMetrics.SafeArea
const FILM = 100 * vw - 2 * HORIZONTAL_PADDING

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: PADDING_LARGE,
    padding: HORIZONTAL_PADDING,
  },
  picture: { width: 60 * vw, height: 60 * vw },
  film: { width: FILM, height: (FILM * 9) / 16 },
})
