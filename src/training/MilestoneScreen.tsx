import { useEffect, useRef, useState } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import type { MilestoneModel } from '#/core/records/MilestoneModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { MediaPlayer } from '#/lessons/film/MediaPlayer'
import { useMedia } from '#/lessons/film/useMedia'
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
import { useMilestonePicture } from './useMilestonePicture'
import { VideoHelper } from './VideoHelper'

/** The triggers that get a button. The others would leave the session in the middle. */
const OFFERED = ['duzuduver', 'url', 'urlWithUserInfo']

/**
 * Celebrates a goal that the round has reached. Only its continue button goes on with the session. The screen stays
 * mounted beneath the others: whenever it is focused again, it begins anew, with the same goal or the next one.
 */
export function MilestoneScreen(props: ScreenProps<'MilestoneScreen'>) {
  const { navigation, route } = props
  const [opening, setOpening] = useState({ number: 0, isBack: false })
  const latest = useRef(route.params.milestone)
  latest.current = route.params.milestone
  useEffect(() => {
    let left: MilestoneModel | undefined
    const stopBlur = navigation.addListener('blur', () => {
      left = latest.current
    })
    const stopFocus = navigation.addListener('focus', () => {
      const isBack = left === latest.current
      if (left) setOpening(({ number }) => ({ number: number + 1, isBack }))
    })
    return () => {
      stopBlur()
      stopFocus()
    }
  }, [navigation])
  return <Milestone key={opening.number} {...props} isBack={opening.isBack} />
}

/** `isBack`: this goal was shown before, so its film waits. */
function Milestone({ navigation, route, isBack }: ScreenProps<'MilestoneScreen'> & { isBack: boolean }) {
  const { milestone, continueSession } = route.params
  const store = useStore()
  useBackKey(continueSession)
  const texts = useMilestone(milestone, 'screen', continueSession)
  const picture = useMilestonePicture(milestone)
  if (!texts) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />

  const trigger = milestone.getDataTrigger()?.find(({ type }) => OFFERED.includes(type))
  const film = milestone.getVideoPath()
  return (
    <View style={styles.screen}>
      <ScrollView contentContainerStyle={styles.content}>
        <Heading center text={texts.title} />
        {film ? (
          <MilestoneFilm path={film} initialState={isBack ? 'paused' : 'playing'} navigation={navigation} />
        ) : (
          picture && <Image source={picture} resizeMode="contain" style={styles.picture} />
        )}
        <RegularText center text={texts.text} style={{ color: COLORS.DARK_GREY_2 }} />
      </ScrollView>
      <SafeAreaContainer>
        {trigger && (
          <>
            <ButtonPrimary
              text={triggerLabel(trigger)}
              buttonPressed={() => {
                pullMilestoneTrigger(store, navigation, trigger, milestone).catch((error) =>
                  store.logger.logWarning(error),
                )
              }}
            />
            <PlaceholderVertical height={8} />
          </>
        )}
        <ButtonPrimary text={t('GLOBAL_BUTTON__CONTINUE')} buttonPressed={continueSession} />
      </SafeAreaContainer>
    </View>
  )
}

interface FilmProps {
  path: Readonly<Record<string, string>>
  initialState: 'playing' | 'paused'
  navigation: ScreenProps['navigation']
}

function MilestoneFilm({ path, ...others }: FilmProps) {
  const { user } = useStore()
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    const choose = (resolution: string) => {
      const { videoURIs, videoResolution } = VideoHelper.chooseFilm(path, resolution)
      setAddress(videoURIs[videoResolution] ?? '')
    }
    new AsyncStorageService().getUserSetDefaultVideoResolution(user.getId()).then(choose, () => choose(''))
  }, [path, user])
  return address === undefined ? <View style={styles.film} /> : <SignedFilm path={address} {...others} />
}

function SignedFilm({ path, initialState, navigation }: Omit<FilmProps, 'path'> & { path: string }) {
  const { player, pause } = useMedia(path, initialState)
  const latest = useRef(pause)
  latest.current = pause
  useEffect(() => navigation.addListener('blur', () => latest.current()), [navigation])
  return (
    <MediaPlayer player={player} loadingText={t('LOADING__LOADING_ELLIPSIS')} fadeOutAfter={2000} style={styles.film} />
  )
}

const { COLORS, HORIZONTAL_PADDING, PADDING_LARGE } = StyleConstants
const { vw } = ScreenMetrics.SafeArea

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
  film: { width: 100 * vw - 2 * HORIZONTAL_PADDING, height: (100 * vw * 9) / 16 - 2 * HORIZONTAL_PADDING },
})
