import { type ReactNode, useCallback } from 'react'
import { Platform, ScrollView, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { saveWithPermission } from '#/notifications/askForNotifications'
import type { Weekdays } from '#/notifications/ReminderService'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { showFailure } from '#/ui/popups/showFailure'
import { StyleConstants } from '#/ui/StyleConstants'
import { useBackKey } from '#/ui/useBackKey'
import { SettingsSection } from './rows'
import { WeekdayList } from './WeekdayList'

interface Props extends ScreenProps {
  title: string
  /** Over the days. */
  daysTitle: string
  weekdays: Weekdays
  onChange: (weekdays: Weekdays) => void
  save: () => Promise<void>
  /** Stores that a user who has never chosen wants none. */
  declineIfUndecided: () => Promise<void>
  /** Gets the user's answer if the system had to ask. */
  onPermission?: (isAllowed: boolean) => void
  /** The fields for the time. */
  children: ReactNode
}

/** When and on which days a notification comes. */
export function NotificationPlan(props: Props) {
  const { title, daysTitle, weekdays, onChange, save, declineIfUndecided, children, navigation, route } = props
  const store = useStore()
  const { sponsor, logger, colorPrimary } = store

  const close = useCallback(async () => {
    await declineIfUndecided().catch((error) => logger.logWarning(error))
    goBackFrom({ navigation, route })
  }, [declineIfUndecided, logger, navigation, route])
  useBackKey(() => void close())

  function confirm() {
    const saveAndClose = async () => {
      try {
        await save()
      } catch (error) {
        logger.logWarning(error)
        return showFailure(undefined, error)
      }
      await close()
    }
    const saving = weekdays.some(Boolean)
      ? saveWithPermission(store, navigation, saveAndClose, props.onPermission)
      : saveAndClose()
    saving.catch((error) => logger.logWarning(error))
  }

  return (
    <View style={styles.screen}>
      <Header title={title} sponsorLeft={sponsor} onClose={() => goBackFrom({ navigation, route })} />
      <ScrollView>
        <SettingsSection title={t('SUBTITLE_SETTINGS__WHICH_TIME')}>{children}</SettingsSection>
        <SettingsSection title={daysTitle}>
          <WeekdayList weekdays={weekdays} onChange={onChange} colorPrimary={colorPrimary} />
        </SettingsSection>
      </ScrollView>
      <SafeAreaContainer>
        <ButtonPrimary text={t(Platform.OS === 'ios' ? 'BUTTON__GO_ON' : 'BUTTON__SAVE')} buttonPressed={confirm} />
      </SafeAreaContainer>
    </View>
  )
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 } })
