import { StyleSheet, View } from 'react-native'
import { useSelector } from 'react-redux'
import type { ScreenProps } from '#/core/routes'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { PopupInfoBottom } from '#/ui/popups/PopupInfoBottom'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { changeSetting } from './changeSetting'
import { SwitchRow } from './rows'

/** The two settings that matter right before a training or during a match. */
export function SettingsPopupBottom({ navigation, route }: ScreenProps<'SettingsPopupBottom'>) {
  const store = useStore()
  const colorPrimary = useStore((current) => current.colorPrimary)
  const settings = useSelector((state: AppState) => state.user.userSettings)
  const { isDuzuDuver, startTraining, blockBackNavigationSecondary } = route.params ?? {}
  const goBack = () => goBackFrom({ navigation, route })
  return (
    <PopupInfoBottom
      header={t('MORE_SUBTITLE__SETTINGS')}
      cancelable
      closePopUp={goBack}
      xClose={goBack}
      colorPrimary={colorPrimary}
      component={
        <View style={styles.rows}>
          <SwitchRow
            label={t('DESCRIPTION_SETTINGS__SILENT_MODE')}
            isOn={settings.getSilentMode()}
            onChange={(value) => void changeSetting(store, 'SilentMode', value)}
            colorPrimary={colorPrimary}
            testID="SilentMode"
          />
          {route.name === 'SettingsPopupBottom' && (
            <SwitchRow
              label={t('DESCRIPTION_SETTINGS__REPORT_CONTENT')}
              isOn={settings.getReportContent()}
              onChange={(value) => void changeSetting(store, 'ReportContent', value)}
              colorPrimary={colorPrimary}
              testID="ReportContent"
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
