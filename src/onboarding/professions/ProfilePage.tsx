import { Image, Keyboard, ScrollView, StyleSheet, View } from 'react-native'
import { useStore } from '#/core/useStore'
import { cleanUserName, MAX_LENGTH, MAX_LENGTH_AT_WORK } from '#/profile/userNames'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Touchable } from '#/ui/buttons/Touchable'
import { Header } from '#/ui/layout/Header'
import { ClickableAvatar } from '#/ui/people/ClickableAvatar'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { HeadingSmall } from '#/ui/texts/HeadingSmall'
import { TextInput } from '#/ui/texts/TextInput'
import { goOnWithProfile, startWithNewUser } from './account'
import { back, type Flow, jerseysOf, STAGE } from './flow'
import { JerseyCarousel } from './JerseyCarousel'

const GENDERS = [
  ['w', 'GLOBAL__WOMAN', require('../../../assets/img/avatar-w.png')],
  ['m', 'GLOBAL__MAN', require('../../../assets/img/avatar-m.png')],
] as const

/** Name and jersey: of a new user, or of one who has an account and hasn't learnt yet. */
export function ProfilePage({ flow }: { flow: Flow }) {
  const { state, store, change } = flow
  const colorPrimary = useStore((current) => current.colorPrimary)
  const isNew = state.stage === STAGE.PROFILE
  const gender = isNew ? state.selectedGender : 'w'
  const sponsorId = isNew ? (state.sponsorID ?? 0) : store.sponsor.getSponsorID()
  const jerseys = jerseysOf(state, sponsorId, gender)
  return (
    <View style={styles.screen}>
      {isNew && <Header title={t('TITLE_ONBOARDING__COMPLETE_PROFILE')} onBack={() => back(flow)} />}
      <ScrollView
        automaticallyAdjustKeyboardInsets
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={[styles.content, !isNew && styles.contentAlone]}
      >
        <HeadingSmall
          text={t(isNew ? 'ONBOARDING__PLAYER_INFORMATION' : 'PROFILE__TELL_US_A_BIT')}
          style={styles.title}
        />
        <TextInput
          label={t('FORM_PLACEHOLDER__PLAYER_NAME')}
          value={state.userName}
          onChangeText={(userName) => change({ userName })}
          clean={(text) => cleanUserName(text, isNew ? MAX_LENGTH_AT_WORK : undefined)}
          autoCorrect={false}
          characterRestriction={isNew ? MAX_LENGTH_AT_WORK : MAX_LENGTH}
        />
        {isNew && (
          <View role="radiogroup" style={styles.genders}>
            {GENDERS.map(([key, name, picture]) => (
              <Touchable
                key={key}
                role="radio"
                aria-label={t(name)}
                aria-checked={key === gender}
                onPress={() => {
                  Keyboard.dismiss()
                  change({ selectedGender: key })
                }}
                style={[styles.gender, key === gender && { backgroundColor: colorPrimary }]}
              >
                <Image source={picture} resizeMode="contain" style={styles.genderPicture} />
              </Touchable>
            ))}
          </View>
        )}
        {isNew ? (
          jerseys.length > 0 && (
            <JerseyCarousel
              key={gender}
              jerseys={jerseys}
              sponsorId={sponsorId}
              chosen={state.chosenTrikot}
              onChoose={(chosenTrikot) => change({ chosenTrikot })}
            />
          )
        ) : (
          <>
            <HeadingSmall text={t('CHOOSE_JERSEY')} style={styles.title} />
            <View role="radiogroup" style={styles.jerseys}>
              {jerseys.map((character, index) => (
                <ClickableAvatar
                  key={character}
                  character={character}
                  index={index}
                  isActive={index === state.chosenTrikot}
                  onClick={() => change({ chosenTrikot: index })}
                  color={colorPrimary}
                  sponsorId={sponsorId}
                />
              ))}
            </View>
          </>
        )}
      </ScrollView>
      <View style={styles.bar}>
        <ButtonPrimary
          text={t(isNew ? 'BUTTON__GO_ON' : 'GLOBAL_BUTTON__CONTINUE')}
          buttonPressed={() => void (isNew ? startWithNewUser(flow) : goOnWithProfile(flow))}
          disabled={state.goOnDisabled}
        />
      </View>
    </View>
  )
}

const { BORDER_RADIUS_LARGE, COLORS, PADDING_LARGE, PADDING_MEDIUM, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  content: { flexGrow: 1, padding: PADDING_LARGE },
  contentAlone: { paddingTop: 2 * PADDING_LARGE },
  title: { marginBottom: PADDING_MEDIUM },
  genders: {
    flexDirection: 'row',
    height: 80,
    marginVertical: PADDING_MEDIUM,
    overflow: 'hidden',
    borderRadius: BORDER_RADIUS_LARGE,
  },
  gender: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: COLORS.LIGHT_GREY_2 },
  genderPicture: { width: 64, height: 64, borderRadius: 32 },
  jerseys: { flexDirection: 'row', flexWrap: 'wrap', marginEnd: -PADDING_SMALL },
  bar: { padding: PADDING_LARGE, paddingBottom: PADDING_LARGE + ScreenMetrics.paddingBottomHeight },
})
