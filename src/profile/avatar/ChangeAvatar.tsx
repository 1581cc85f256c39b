import { useEffect, useState } from 'react'
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native'
import { DataFunctions } from '#/core/DataFunctions'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ColorHelper } from '#/ui/ColorHelper'
import { Header } from '#/ui/layout/Header'
import { AvatarHelper } from '#/ui/people/AvatarHelper'
import { ClickableAvatar } from '#/ui/people/ClickableAvatar'
import { LoadingAvatar } from '#/ui/people/LoadingAvatar'
import { TrikotComponent } from '#/ui/people/TrikotComponent'
import { showFailure } from '#/ui/popups/showFailure'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { useLoaded } from '#/ui/useLoaded'
import { changeProfile } from '../changeProfile'
import { genderOf } from '../sponsor/applySponsor'

/** The jerseys of the user's sponsor, to choose another one. */
export function ChangeAvatar({ navigation, route }: ScreenProps<'ChangeAvatar'>) {
  const store = useStore()
  const { sponsor, logger } = store
  const colorPrimary = useStore((current) => current.colorPrimary)
  const character = useStore((current) => current.user.getCharacter())
  const [chosenAvatar, setChosenAvatar] = useState<string>()
  const [chosenAvatarLoading, setChosenAvatarLoading] = useState(false)
  const sponsorId = sponsor.getSponsorID()

  const { value: sponsorTrikots, isLoading } = useLoaded(async () => {
    await store.commonsLoader.renew('syncSponsors')
    const lists = await new AsyncStorageService().getSponsorTrikots()
    return DataFunctions.shuffle([...(lists?.[sponsorId]?.w ?? [])])
  }, [store, sponsorId])

  // Call it on unmount, however the user leaves.
  const setAvatarLoading = route.params?.setAvatarLoading
  useEffect(() => setAvatarLoading, [setAvatarLoading])

  async function save() {
    if (!chosenAvatar) return
    setChosenAvatarLoading(true)
    try {
      const gender = genderOf(store.user)
      const code = await AvatarHelper.getSponsorCharacterFromSource(sponsorId, gender, chosenAvatar, logger)
      await changeProfile(store, (user) => user.setCharacter(code ?? chosenAvatar))
    } catch (error) {
      logger.logWarning(error)
      showFailure(undefined, error)
    }
    setChosenAvatarLoading(false)
  }

  return (
    <View style={styles.screen}>
      <Header
        title={t('TITLE__AVATAR')}
        onBack={navigation.goBack}
        sponsorRight={sponsor}
        colorPrimary={colorPrimary}
      />
      <View style={styles.current}>
        {chosenAvatarLoading ? (
          <LoadingAvatar resizeMode="contain" style={styles.loading} />
        ) : (
          <TrikotComponent
            key={character}
            character={character}
            size="Large"
            userSponsorId={sponsorId}
            style={styles.jersey}
          />
        )}
      </View>
      <View style={styles.save}>
        <ButtonPrimary
          text={t('BUTTON__SAVE_AVATAR')}
          buttonPressed={() => void save()}
          colorPrimary={chosenAvatar ? colorPrimary : ColorHelper.lightenDarkenColor(colorPrimary, 35)}
        />
      </View>
      <ScrollView style={styles.choice} contentContainerStyle={styles.choiceContent}>
        <HeadingSmall center text={t('CHOOSE_JERSEY')} style={styles.title} />
        {isLoading && <ActivityIndicator color={colorPrimary} />}
        <View role="radiogroup" style={styles.grid}>
          {sponsorTrikots?.map((file, index) => (
            <ClickableAvatar
              key={file}
              index={index}
              character={file}
              color={colorPrimary}
              isActive={file === chosenAvatar}
              onClick={() => setChosenAvatar(file)}
              sponsorId={sponsorId}
            />
          ))}
        </View>
      </ScrollView>
    </View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  current: { height: 180, alignItems: 'center', justifyContent: 'center' },
  jersey: { width: 160, height: 160 },
  loading: { width: 140, height: 160 },
  save: { paddingHorizontal: PADDING_LARGE, paddingBottom: PADDING_MEDIUM },
  choice: { flex: 1, backgroundColor: COLORS.WHITE },
  choiceContent: { paddingBottom: ScreenMetrics.paddingBottomHeight + PADDING_LARGE },
  title: { alignSelf: 'center', marginVertical: PADDING_MEDIUM },
  // Each jersey has its margin behind it.
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    paddingStart: PADDING_LARGE,
    paddingEnd: PADDING_LARGE - PADDING_SMALL,
  },
})
