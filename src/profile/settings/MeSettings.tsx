import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import { canLogIn } from '#/accounts/canLogIn'
import { logOut } from '#/accounts/logOut'
import { AppConfig } from '#/core/AppConfig'
import type { SettingsModel } from '#/core/records/SettingsModel'
import type { ScreenProps } from '#/core/routes'
import { loadUserMatchReminder, loadUserReminder, loadUserSettings } from '#/core/state/actions'
import type { AppState } from '#/core/state/stateContainer'
import type { SettingKey } from '#/core/store/settings'
import { useStore } from '#/core/useStore'
import { canNotifyWhenClosed } from '#/platform/notifications'
import { AsyncStorageService } from '#/storage/AsyncStorageService'
import type { TextKey } from '#/texts/texts'
import { t } from '#/texts/texts'
import { Header } from '#/ui/layout/Header'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { useShown } from '#/ui/useShown'
import { DeletingAccount } from './DeletingAccount'
import { deleteAccount } from './deleteAccount'
import { PressRow, SettingsSection, SwitchRow } from './rows'
import { useSwitches } from './useSwitches'

const LOGOUT_PAUSE = 600

interface Switch {
  key: SettingKey
  label: TextKey
  isOn: (settings: SettingsModel) => boolean
  /** Silent mode holds it off, whatever is stored. */
  sounds?: boolean
}

const switches: Switch[] = [
  { key: 'Vibration', label: 'DESCRIPTION_SETTINGS__VIBRATE_ON_ERROR', isOn: (settings) => settings.getVibration() },
  { key: 'BlankMode', label: 'DESCRIPTION_SETTINGS__BLANK_MODE', isOn: (settings) => settings.getBlankMode() },
  { key: 'SilentMode', label: 'DESCRIPTION_SETTINGS__SILENT_MODE', isOn: (settings) => settings.getSilentMode() },
  {
    key: 'AutoPlayAudio',
    label: 'DESCRIPTION_SETTINGS__PLAY_PRONUNCIATION',
    isOn: (settings) => settings.getAutoPlayAudio(),
    sounds: true,
  },
  {
    key: 'BackgroundAudio',
    label: 'DESCRIPTION_SETTINGS__SOUND_EFFECTS',
    isOn: (settings) => settings.getBackgroundAudio(),
    sounds: true,
  },
  {
    key: 'ReportContent',
    label: 'DESCRIPTION_SETTINGS__REPORT_CONTENT',
    isOn: (settings) => settings.getReportContent(),
  },
]

/** How the app behaves, and the ways to everything else around the account. */
export function MeSettings({ navigation }: ScreenProps<'MeSettings'>) {
  const store = useStore()
  const { user, trainingReminder, matchReminder } = useSelector((state: AppState) => state.user)
  const { settings, switchProps } = useSwitches()
  const [loadingDeletion, setLoadingDeletion] = useState(false)
  const [isLeaving, setLeaving] = useState(false)

  // The system's settings may have changed what the app is allowed.
  useShown(() => {
    const { stateContainer, user } = store
    stateContainer.dispatch(loadUserReminder(user))
    stateContainer.dispatch(loadUserMatchReminder(user))
    stateContainer.dispatch(loadUserSettings(user))
  })

  function chooseVideoResolution() {
    const entries = new AsyncStorageService()
    navigation.navigate('SettingsSelectionList', {
      title: t('DESCRIPTION_SETTINGS__VIDEO_RESOLUTION'),
      options: ['360p', '480p', '720p', '1080p'],
      getCurrent: async () =>
        (await entries.getUserSetDefaultVideoResolution(user.getId())) || AppConfig.DEFAULT_VIDEO_RESOLUTION,
      setNew: (value) => entries.setUserSetDefaultVideoResolution(user.getId(), value),
    })
  }

  function logOutOnce() {
    if (isLeaving) return
    setLeaving(true)
    setTimeout(() => setLeaving(false), LOGOUT_PAUSE)
    store.logger.logEvent('button_in_settings_clicked', { buttonType: 'LogoutButton' })
    void logOut(store, navigation)
  }

  const warnOfDeletion = () =>
    navigation.navigate('NavigateablePopupBottom', {
      popupBackgroundColor: StyleConstants.COLORS.WHITE,
      cancelable: true,
      header: t('WARNING_ACCOUNT_DELETION__TITLE'),
      infoText: t('WARNING_ACCOUNT_DELETION__TEXT'),
      primaryButtonText: t('ALERT__OK'),
      primaryButtonAfterClose: () => void deleteAccount(store, navigation, setLoadingDeletion),
      secondaryButtonText: t('GLOBAL__CANCEL'),
    })

  if (loadingDeletion) return <DeletingAccount />

  const questions = AppConfig.FAQLinks[user.getLocale()]
  return (
    <View style={styles.screen}>
      <Header title={t('TITLE_SETTINGS')} onBack={navigation.goBack} sponsorRight={store.sponsor} />
      <ScrollView contentContainerStyle={styles.content}>
        <SettingsSection title={t('TITLE_SETTINGS__PROFILE')}>
          <PressRow
            label={t('DESCRIPTION_SETTINGS__NAME_PHOTO_LANGUAGE')}
            onPress={() => navigation.navigate('MePlayerProfile')}
          />
        </SettingsSection>
        <SettingsSection title={t('TITLE_SETTINGS__GENERAL')}>
          {switches.map(({ key, label, isOn, sounds }) => (
            <SwitchRow
              key={key}
              label={t(label)}
              isOn={isOn(settings)}
              disabled={sounds && settings.getSilentMode()}
              {...switchProps(key)}
            />
          ))}
          <PressRow label={t('DESCRIPTION_SETTINGS__VIDEO_RESOLUTION')} onPress={chooseVideoResolution} />
          {canNotifyWhenClosed && (
            <>
              <PressRow
                label={t(
                  trainingReminder
                    ? 'DESCRIPTION_SETTINGS__REMINDER_IS_ACTIVE'
                    : 'DESCRIPTION_SETTINGS__REMINDER_IS_NOT_ACTIVE',
                )}
                onPress={() => navigation.navigate('ReminderSettings')}
              />
              <PressRow
                label={t(
                  matchReminder
                    ? 'DESCRIPTION_SETTINGS__PUSH_INVITE_IS_ACTIVE'
                    : 'DESCRIPTION_SETTINGS__PUSH_INVITE_IS_NOT_ACTIVE',
                )}
                onPress={() => navigation.navigate('PushInviteSettings')}
              />
            </>
          )}
        </SettingsSection>
        <SettingsSection title={t('TITLE_SETTINGS__COURSES_AND_WORDS')}>
          <PressRow
            label={t('DESCRIPTION_SETTINGS__MY_COURSES')}
            onPress={() => navigation.navigate('CourseList', { currentCourseChangeable: true })}
          />
        </SettingsSection>
        <SettingsSection title={t('TITLE_SETTINGS__IMPRINT')}>
          {questions && (
            <PressRow
              label={t('DESCRIPTION_SETTINGS__FAQ')}
              onPress={() => navigation.navigate('Webview', { href: questions })}
            />
          )}
          <PressRow label={t('DESCRIPTION_SETTINGS__IMPRINT')} onPress={() => navigation.navigate('MeImprint')} />
          <PressRow label={t('DESCRIPTION_SETTINGS__HELP')} onPress={() => navigation.navigate('MeSupport')} />
          <PressRow
            label={t('DESCRIPTION_SETTINGS__TERMS_AND_CONDITIONS')}
            onPress={() => navigation.navigate('MeTerms')}
          />
        </SettingsSection>
        <SettingsSection title={t('TITLE_SETTINGS__ACCOUNT')}>
          {!canLogIn(user) && (
            <PressRow label={t('DESCRIPTION_SETTINGS__REGISTER')} onPress={() => navigation.navigate('Registration')} />
          )}
          <PressRow label={t('DESCRIPTION_SETTINGS__LOGOUT')} icon="log-out" onPress={logOutOnce} />
          <PressRow label={t('DESCRIPTION_SETTINGS__DELETE_ACCOUNT')} icon="remove-user" onPress={warnOfDeletion} />
        </SettingsSection>
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 },
  content: { paddingBottom: ScreenMetrics.paddingBottomHeight + StyleConstants.PADDING_LARGE },
})
