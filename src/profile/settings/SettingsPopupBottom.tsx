import { StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { t } from '#/texts/texts'
import { PopupInfoBottom } from '#/ui/popups/PopupInfoBottom'
import { useClosing } from '#/ui/popups/popupRoute'
import { SwitchRow } from './rows'
import { useSwitches } from './useSwitches'

/** The two settings that matter right before a training or during a match. */
export function SettingsPopupBottom(screen: ScreenProps<'SettingsPopupBottom'>) {
  const { settings, switchProps } = useSwitches()
  const { isDuzuDuver, startTraining, blockBackNavigationSecondary } = screen.route.params ?? {}
  const goBack = useClosing(screen)
  return (
    <PopupInfoBottom
      header={t('MORE_SUBTITLE__SETTINGS')}
      cancelable
      closePopUp={goBack}
      xClose={goBack}
      component={
        <View style={styles.rows}>
          <SwitchRow
            label={t('DESCRIPTION_SETTINGS__SILENT_MODE')}
            isOn={settings.getSilentMode()}
            {...switchProps('SilentMode')}
          />
          {!isDuzuDuver && (
            <SwitchRow
              label={t('DESCRIPTION_SETTINGS__REPORT_CONTENT')}
              isOn={settings.getReportContent()}
              {...switchProps('ReportContent')}
            />
          )}
        </View>
      }
      secondaryButtonText={t(isDuzuDuver ? 'BUTTON_BADGES__CLOSE' : 'TRAINING_DESCRIPTION__BUTTON_START_TRAINING')}
      secondaryButtonStyle="flat"
      primaryColoredButton={2}
      secondaryButtonAfterClose={isDuzuDuver ? undefined : startTraining}
      blockBackNavigationSecondary={blockBackNavigationSecondary}
    />
  )
}

const styles = StyleSheet.create({ rows: { marginTop: 16 } })
