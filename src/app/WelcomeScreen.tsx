import { StyleSheet, View } from 'react-native'
import { t } from '#/texts/texts'
import { Animation } from '#/ui/pictures/Animation'
import { StyleConstants } from '#/ui/StyleConstants'
import { Heading } from '#/ui/texts/Heading'
import { RegularText } from '#/ui/texts/RegularText'

const welcome = () => import('../../assets/animations/welcome.json')

/** Greets once, on the first start. */
export function WelcomeScreen() {
  return (
    <View style={styles.screen}>
      <Heading center text={t('TITLE__WELCOME_SCREEN')} />
      <Animation source={welcome} style={styles.animation} />
      <RegularText center text={t('DESC__WELCOME_SCREEN')} style={{ color: StyleConstants.COLORS.DARK_GREY_2 }} />
    </View>
  )
}

const styles = StyleSheet.create({
  screen: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1,
  },
  animation: { width: '100%', aspectRatio: 1 },
})
