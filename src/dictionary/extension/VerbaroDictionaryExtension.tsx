import { useEffect, useState } from 'react'
import { ActivityIndicator, Platform, StyleSheet, View } from 'react-native'
import { session } from '#/backend/session'
import { SharedStorageService } from '#/core/SharedStorageService'
import { getLocaleTag } from '#/platform/device'
import { endExtension } from '#/platform/endExtension'
import { setCurrentLocale, t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { AppFrame } from '#/ui/layout/AppFrame'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { PrimaryColor } from '#/ui/usePrimaryColor'
import { ExtensionStore } from './ExtensionStore'
import { VerbaroDictionary } from './VerbaroDictionary'

const store = new ExtensionStore()

/** Takes over what the app has left for the extension. False when no user is signed in. */
async function prepare(text?: string): Promise<boolean> {
  session.isBorrowed = true
  const shared = new SharedStorageService()
  const user = await shared.getUser().catch((error) => console.warn(error))
  if (!user?.getFirebaseId()) {
    await setCurrentLocale(getLocaleTag())
    return false
  }
  store.setUser(user)
  await setCurrentLocale(user.getLocale() || getLocaleTag())
  const color = await shared.getColorPrimary()
  if (color !== null) store.setColorPrimary(color)
  const languages = await shared.getDictionaryLanguages()
  if (languages.length > 0) store.setDictionaryLanguages(languages)
  if (text) store.setSearchString(text)
  return true
}

/** The dictionary as other apps open it, with the text that was selected there. */
export function VerbaroDictionaryExtension({ args }: { args?: string }) {
  const [hasUser, setHasUser] = useState<boolean>()
  useEffect(() => {
    prepare(args).then(setHasUser, (error) => {
      console.warn(error)
      setHasUser(false)
    })
  }, [args])

  return (
    <AppFrame>
      <View style={[styles.page, hasUser && IS_PAD && styles.onPad]}>
        {hasUser === undefined ? (
          <ActivityIndicator style={styles.page} size="large" color={StyleConstants.COLORS.LIGHT_GREY_3} />
        ) : hasUser ? (
          <PrimaryColor value={store.colorPrimary}>
            <VerbaroDictionary store={store} close={endExtension} />
          </PrimaryColor>
        ) : (
          <View style={styles.notice}>
            <RegularText center text={t('INFO__VERBARO_DICTIONARY_NOT_REGISTERED_EXTENSION')} />
            <ButtonPrimary text={t('GLOBAL__CANCEL')} buttonPressed={endExtension} />
          </View>
        )}
      </View>
    </AppFrame>
  )
}

const IS_PAD = Platform.OS === 'ios' && Platform.isPad
const { COLORS, PADDING_LARGE } = StyleConstants

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: COLORS.WHITE },
  onPad: { flex: 0, width: 320, height: 480 },
  notice: { flex: 1, justifyContent: 'center', gap: PADDING_LARGE, padding: PADDING_LARGE },
})
