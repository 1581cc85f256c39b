import { ScrollView, StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import type { SponsorModel } from '#/core/records/SponsorModel'
import { useStore } from '#/core/useStore'
import { cleanUserName } from '#/profile/userNames'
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

interface Props {
  sponsor: SponsorModel
  name: string
  chosenTrikot: number
  isBusy: boolean
  onName: (name: string) => void
  onTrikot: (index: number) => void
  openPage: (href: string) => void
  goOn: () => void
}

const MAX_LENGTH = 10

/** How the others will see the learner. */
export function ProfileStage({ sponsor, name, chosenTrikot, isBusy, onName, onTrikot, openPage, goOn }: Props) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const jerseys = sponsor.getTrikots().w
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
          onChangeText={(text) => onName(cleanUserName(text))}
          onSubmitEditing={goOn}
          autoCorrect={false}
          maxLength={MAX_LENGTH}
          characterRestriction={MAX_LENGTH}
        />
        {jerseys.length > 0 && <Heading text={t('CHOOSE_JERSEY')} />}
        <View style={styles.jerseys}>
          {jerseys.map(({ key }, index) => (
            <ClickableAvatar
              key={key}
              character={key}
              index={index}
              isActive={index === chosenTrikot}
              onClick={() => onTrikot(index)}
              color={colorPrimary}
              sponsorId={sponsor.getSponsorID()}
            />
          ))}
        </View>
      </ScrollView>
      <View style={stageStyles.bar}>
        {isBusy ? (
          <ButtonLoading colorPrimary={colorPrimary} />
        ) : (
          <ButtonPrimary text={t('GLOBAL_BUTTON__CONTINUE')} colorPrimary={colorPrimary} buttonPressed={goOn} />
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
