import { useState } from 'react'
import { Image, ScrollView, StyleSheet, View } from 'react-native'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { SponsorModel } from '#/core/records/SponsorModel'
import type { ScreenProps } from '#/core/routes'
import { OPEN_COMMUNITY } from '#/core/sponsorIds'
import { startAgain } from '#/core/startAgain'
import { useStore } from '#/core/useStore'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import { getCurrentLocale, t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { SmallText } from '#/ui/texts/SmallText'
import { useBackKey } from '#/ui/useBackKey'
import { useNoSwipe } from '#/ui/useNoSwipe'
import { useOnce } from '#/ui/useOnce'
import { applySponsor, genderOf } from './applySponsor'

const FAILURE = 'Something went wrong'

async function joinOpenCommunity(store: ApplicationStore): Promise<void> {
  const record = (await new AsyncStorageService().getSponsors())?.[OPEN_COMMUNITY]
  if (!record) throw new Error('The device knows no open community')
  const community = SponsorModel.createFromObject(record, getCurrentLocale())
  await applySponsor(store, community, `${OPEN_COMMUNITY}-${genderOf(store.user)}-0`)
}

/** The way from a company's community into the open one. */
export function ChooseCompany({ navigation, route }: ScreenProps<'ChooseCompany'>) {
  const { back, openCommunity } = route.params ?? {}
  const store = useStore()
  const { sponsor, logger } = store
  const [loading, setLoading] = useState(true)
  const [hasFailed, setFailed] = useState(false)

  // Behind it may lie a community that has ended.
  useBackKey(back ? undefined : () => {})
  useNoSwipe(!back)

  async function changeCommunity() {
    setLoading(true)
    try {
      await joinOpenCommunity(store)
      startAgain(store, navigation)
    } catch (error) {
      logger.logWarning(error, 'CHOOSE_COMPANY_SAVE_NEW_USER_SPONSOR_FAILED')
      setFailed(true)
      setLoading(false)
    }
  }

  useOnce(() => {
    let isOpen = true
    void store.commonsLoader.renew('syncSponsors').then(() => {
      if (!openCommunity) setLoading(false)
      else if (isOpen) void changeCommunity()
    })
    return () => {
      isOpen = false
    }
  })

  return (
    <View style={styles.screen}>
      <Header
        title={t('TITLE__CHOOSE_NEW_COMMUNITY')}
        onBack={back ? navigation.goBack : undefined}
        sponsorRight={sponsor}
      />
      {loading ? (
        <Loading loadingText={t('LOADING__SPONSORS')} />
      ) : (
        <ScrollView contentContainerStyle={styles.content}>
          <Image source={require('../../../assets/img/logo-feldor.png')} resizeMode="contain" style={styles.logo} />
          {hasFailed && <RegularText center text={FAILURE} />}
          <RegularText center text={t('MESSAGE_ONBOARDING__JOIN_OPEN_COMMUNITY')} />
          <ButtonPrimary
            wraps
            text={t('BUTTON_ONBOARDING__OPEN_COMMUNITY')}
            buttonPressed={() => void changeCommunity()}
          />
          <SmallText text={t('DESCRIPTION_COMMUNITY_ACCESS__THIS_CHANGE_WILL_BE_PERMANENT')} style={styles.note} />
        </ScrollView>
      )}
    </View>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: PADDING_MEDIUM, padding: PADDING_LARGE },
  logo: { width: 160, height: 120 },
  note: { textAlign: 'center' },
})
