import { useCallback, useEffect, useState } from 'react'
import { Platform, ScrollView, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { loadUserReminder } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { onHardwareBack } from '#/platform/device'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Header } from '#/ui/layout/Header'
import { SafeAreaContainer } from '#/ui/layout/SafeAreaContainer'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { ReminderService, type Weekdays } from '../ReminderService'
import { saveWithPermission } from './askForNotifications'
import { SettingsSection } from './rows'
import { TimeField } from './TimeField'
import { WeekdayList } from './WeekdayList'

interface Choice {
  time: Date
  weekdays: Weekdays
  hasEnglishCourse: boolean
}

/** When and on which days the app reminds of the training. */
export function ReminderSettings({ navigation, route }: ScreenProps<'ReminderSettings'>) {
  const store = useStore()
  const { user, sponsor, logger, colorPrimary, stateContainer } = store
  const [choice, setChoice] = useState<Choice>()

  useEffect(() => {
    async function read() {
      const reminders = new ReminderService()
      const courses = await new LocalDatabaseService(logger).getUserLanguages(user).catch((error) => {
        logger.logWarning(error)
        return []
      })
      setChoice({
        time: await reminders.getReminderTime(user.getId()),
        weekdays: await reminders.getReminderWeekdays(user.getId()),
        // Personal courses have titles of this kind.
        hasEnglishCourse: courses.some(
          (course) => course.getLanguage() === 'English' && !course.getTitle().startsWith('__'),
        ),
      })
    }
    void read()
  }, [user, logger])

  const close = useCallback(async () => {
    await new ReminderService().saveNoReminderIfNotExisting(user.getId()).catch((error) => logger.logWarning(error))
    goBackFrom({ navigation, route })
  }, [user, logger, navigation, route])
  useEffect(
    () =>
      onHardwareBack(() => {
        if (!navigation.isFocused()) return false
        void close()
        return true
      }),
    [navigation, close],
  )

  if (!choice) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />

  async function save({ time, weekdays, hasEnglishCourse }: Choice) {
    await new ReminderService().saveAndSetReminders(user.getId(), time, weekdays, logger, hasEnglishCourse)
    stateContainer.dispatch(loadUserReminder(user))
    await close()
  }
  const confirm = () => {
    const saving = choice.weekdays.some(Boolean)
      ? saveWithPermission(store, navigation, () => save(choice))
      : save(choice)
    saving.catch((error) => logger.logWarning(error))
  }

  return (
    <View style={styles.screen}>
      <Header
        title={t('TITLE__REMINDER')}
        sponsorLeft={sponsor}
        logger={logger}
        onClose={() => goBackFrom({ navigation, route })}
      />
      <ScrollView>
        <SettingsSection title={t('SUBTITLE_SETTINGS__WHICH_TIME')}>
          <TimeField
            label={t('SUBTITLE_SETTINGS__WHICH_TIME')}
            value={choice.time}
            onChange={(time) => setChoice({ ...choice, time })}
          />
        </SettingsSection>
        <SettingsSection title={t('SUBTITLE_SETTINGS__WHICH_DAYS')}>
          <WeekdayList
            weekdays={choice.weekdays}
            onChange={(weekdays) => setChoice({ ...choice, weekdays })}
            colorPrimary={colorPrimary}
          />
        </SettingsSection>
      </ScrollView>
      <SafeAreaContainer>
        <ButtonPrimary
          text={t(Platform.OS === 'ios' ? 'BUTTON__GO_ON' : 'BUTTON__SAVE')}
          buttonPressed={confirm}
          colorPrimary={colorPrimary}
        />
      </SafeAreaContainer>
    </View>
  )
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 } })
