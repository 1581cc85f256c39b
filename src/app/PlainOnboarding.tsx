import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { PlainScreen } from './navigation/PlainScreen'

/** The way to an account in the edition for professions, until its own start is there. */
export function PlainOnboarding({ navigation, route }: ScreenProps) {
  const store = useStore()
  return (
    <PlainScreen navigation={navigation} route={route}>
      <ButtonPrimary
        text={t('BUTTON_ONBOARDING__I_HAVE_BEEN_HERE_BEFORE')}
        buttonPressed={() => navigation.navigate('Login')}
        colorPrimary={store.colorPrimary}
      />
    </PlainScreen>
  )
}
