import { useRef } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import type { UserModel } from '#/core/records/UserModel'
import { UserButton } from '#/onboarding/UserButton'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { FixedText } from '#/ui/texts/FixedText'

interface Props {
  users: UserModel[]
  colorPrimary: string
  start: (user: UserModel) => void
  reloadUsers: () => void
  goToStartScreen: () => void
  goToDemo: () => void
}

/** The users of this device. */
export function UserList({ users, goToStartScreen, goToDemo, ...others }: Props) {
  const isChosen = useRef(false)
  return (
    <View style={styles.screen}>
      <Header title={t('TITLE_ONBOARDING__SELECT_USER')} />
      <ScrollView>
        <SafeAreaContainer>
          {users.map((user) => (
            <UserButton key={user.getId()} user={user} isChosen={isChosen} {...others} />
          ))}
          <FixedText role="link" onPress={goToDemo} style={styles.demo}>
            {t('BUTTON_TITLE__DEMO')}
          </FixedText>
        </SafeAreaContainer>
      </ScrollView>
      <View style={styles.bar}>
        <ButtonPrimary
          text={t('BUTTON_ONBOARDING__NEW_PLAYER')}
          buttonPressed={goToStartScreen}
          colorPrimary={others.colorPrimary}
        />
      </View>
    </View>
  )
}

const { COLORS, FONT_FAMILIES_REDESIGN, FONT_SIZES_REDESIGN, PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: COLORS.LIGHT_GREY_1 },
  // A screen further down, for demonstrations of the app.
  demo: {
    marginTop: 100 * ScreenMetrics.SafeArea.vh,
    marginBottom: 86,
    textAlign: 'center',
    color: COLORS.GRAY_500,
    fontFamily: FONT_FAMILIES_REDESIGN.TEXT,
    fontSize: FONT_SIZES_REDESIGN.TEXT,
  },
  bar: {
    position: 'absolute',
    bottom: 0,
    start: 0,
    end: 0,
    height: 82 + ScreenMetrics.paddingBottomHeight,
    paddingTop: 14,
    paddingHorizontal: PADDING_LARGE,
    backgroundColor: COLORS.LIGHT_GREY_1,
  },
})
