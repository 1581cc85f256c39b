import { StyleSheet, View } from 'react-native'
import { AppConfig } from '#/core/AppConfig'
import { useStore } from '#/core/useStore'
import { Icon } from '#/ui/pictures/Icon'
import type { IconName } from '#/ui/pictures/icons'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'

const { PROVIDER, GENERATED_MAIL_DOMAIN } = AppConfig

/** By what the user signs in; nothing where the app has made up the address. */
function identityOf(provider: string, mail: string): { icon: IconName; text: string } | undefined {
  if (provider === PROVIDER.FACEBOOK) return { icon: 'facebook', text: '' }
  // The address of such an account is its number.
  if (provider === PROVIDER.PHONE) return { icon: 'phone', text: mail.replace(/@.*/, '') }
  const hasMail = provider === PROVIDER.MAIL || provider === PROVIDER.GOOGLE
  if (hasMail && mail && !mail.endsWith(`@${GENERATED_MAIL_DOMAIN}`)) return { icon: 'md-mail', text: mail }
}

export function IdentityRow() {
  const provider = useStore(({ user }) => user.getProvider())
  const mail = useStore(({ user }) => user.getMail())
  const identity = identityOf(provider, mail)
  if (!identity) return null
  return (
    <View style={styles.row}>
      <Icon name={identity.icon} size={24} color={COLORS.DARK_GREY_2} />
      <RegularText text={identity.text} style={styles.text} />
    </View>
  )
}

const { COLORS, PADDING_SMALL } = StyleConstants

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: PADDING_SMALL },
  text: { flex: 1, color: COLORS.DARK_GREY_2 },
})
