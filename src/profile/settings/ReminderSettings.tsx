import { useState } from 'react'
import type { ScreenProps } from '#/core/routes'
import { loadUserReminder } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { ReminderService, type Weekdays } from '#/notifications/ReminderService'
import { t } from '#/texts/texts'
import { Loading } from '#/ui/progress/Loading'
import { useLoaded } from '#/ui/useLoaded'
import { NotificationPlan } from './NotificationPlan'
import { TimeField } from './TimeField'

interface Choice {
  time: Date
  weekdays: Weekdays
}

/** When and on which days the app reminds of the training. */
export function ReminderSettings({ navigation, route }: ScreenProps<'ReminderSettings'>) {
  const store = useStore()
  const { user, logger, stateContainer } = store
  const { value: stored } = useLoaded(async (): Promise<Choice> => {
    const reminders = new ReminderService()
    return {
      time: await reminders.getReminderTime(user.getId()),
      weekdays: await reminders.getReminderWeekdays(user.getId()),
    }
  }, [store])
  const [changed, setChoice] = useState<Choice>()
  const choice = changed ?? stored

  if (!choice) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  const { time, weekdays } = choice

  async function save() {
    await new ReminderService().saveAndSetReminders(user.getId(), time, weekdays, logger)
    stateContainer.dispatch(loadUserReminder(user))
  }

  return (
    <NotificationPlan
      navigation={navigation}
      route={route}
      title={t('TITLE__REMINDER')}
      daysTitle={t('SUBTITLE_SETTINGS__WHICH_DAYS')}
      weekdays={weekdays}
      onChange={(weekdays) => setChoice({ ...choice, weekdays })}
      save={save}
      declineIfUndecided={() => new ReminderService().saveNoReminderIfNotExisting(user.getId())}
    >
      <TimeField
        label={t('SUBTITLE_SETTINGS__WHICH_TIME')}
        value={time}
        onChange={(time) => setChoice({ ...choice, time })}
      />
    </NotificationPlan>
  )
}
