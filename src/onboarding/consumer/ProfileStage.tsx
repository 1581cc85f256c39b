import { useNavigation } from '@react-navigation/native'
import { ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { useStore } from '#/core/useStore'
import { cleanUserName, MAX_LENGTH } from '#/profile/userNames'
import { languagePage } from '#/texts/languagePage'
import { t } from '#/texts/texts'
import { ButtonLoading } from '#/ui/buttons/ButtonLoading'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { ClickableAvatar } from '#/ui/people/ClickableAvatar'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { TermsAndConditionsBoldComponent } from '#/ui/texts/TermsAndConditionsBoldComponent'
import { TextInput } from '#/ui/texts/TextInput'
import { stageStyles } from './stageStyles'
import type { useProfile } from './useProfile'

interface Props {
  sponsor: SponsorModel
  profile: ReturnType<typeof useProfile>
}

/** How the others will see the learner. */
export function ProfileStage({ sponsor, profile }: Props) {
  const { name, setName, chosenTrikot, setTrikot, isBusy, createLearner } = profile
  const navigation = useNavigation()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const jerseys = sponsor.getTrikots().w
  const openPage = (href: string) => navigation.navigate('OnboardingWebview', { href })
  return (
    <View style={stageStyles.screen}>
      <ScrollView
        automaticallyAdjustKeyboardInsets
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={stageStyles.content}
      >
        <Heading text={t('PROFILE__TELL_US_A_BIT')} />
        <TextInput
          label={t('FORM_PLACEHOLDER__PLAYER_NAME')}
          value={name}
          onChangeText={setName}
          clean={cleanUserName}
          autoCorrect={false}
          characterRestriction={MAX_LENGTH}
        />
        {jerseys.length > 0 && <Heading text={t('CHOOSE_JERSEY')} />}
        <View role="radiogroup" style={styles.jerseys}>
          {jerseys.map(({ key }, index) => (
            <ClickableAvatar
              key={key}
              character={key}
              index={index}
              isActive={index === chosenTrikot}
              onClick={() => setTrikot(index)}
              color={colorPrimary}
              sponsorId={sponsor.getSponsorID()}
            />
          ))}
        </View>
      </ScrollView>
      <View style={stageStyles.bar}>
        {isBusy ? (
          <ButtonLoading />
        ) : (
          <ButtonPrimary text={t('GLOBAL_BUTTON__CONTINUE')} buttonPressed={createLearner} />
        )}
        <TermsAndConditionsBoldComponent
          text={t('DESCRIPTION_COURSE_SHOP__TERMS_AND_CONDITION')}
          buttonName={t('GLOBAL_BUTTON__CONTINUE')}
          onPressLink1={() => openPage(languagePage(AppConfig.AGBLinks))}
          onPressLink2={() => openPage(languagePage(AppConfig.PrivacyLinks))}
        />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  jerseys: { flexDirection: 'row', flexWrap: 'wrap', marginEnd: -StyleConstants.PADDING_SMALL },
})
