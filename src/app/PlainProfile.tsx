import { logOut } from '#/accounts/logOut'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { PlainScreen } from './navigation/PlainScreen'

/** The way to an account and out of it, until the profile is there. */
export function PlainProfile({ navigation, route }: ScreenProps) {
  const store = useStore()
  return (
    <PlainScreen navigation={navigation} route={route}>
      <ButtonPrimary
        text={t('TITLE_SETTINGS')}
        buttonPressed={() => navigation.navigate('MeSettings')}
        colorPrimary={store.colorPrimary}
      />
      <ButtonPrimary
        text={t('DESCRIPTION_SETTINGS__REGISTER')}
        buttonPressed={() => navigation.navigate('Registration')}
        colorPrimary={store.colorPrimary}
      />
      <ButtonFlat
        text={t('DESCRIPTION_SETTINGS__LOGOUT')}
        buttonPressed={() => void logOut(store, navigation)}
        colorPrimary={store.colorPrimary}
      />
    </PlainScreen>
  )
}
