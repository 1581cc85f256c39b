import { useEffect, useState } from 'react'
import type { ScreenProps } from '#/core/routes'
import { loadUserReminder } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { learnsEnglish } from '#/notifications/learnsEnglish'
import { ReminderService, type Weekdays } from '#/notifications/ReminderService'
import { t } from '#/texts/texts'
import { Loading } from '#/ui/progress/Loading'
import { NotificationPlan } from './NotificationPlan'
import { TimeField } from './TimeField'

interface Choice {
  time: Date
  weekdays: Weekdays
  hasEnglishCourse: boolean
}

/** When and on which days the app reminds of the training. */
export function ReminderSettings({ navigation, route }: ScreenProps<'ReminderSettings'>) {
  const store = useStore()
  const { user, logger, stateContainer } = store
  const [choice, setChoice] = useState<Choice>()

  useEffect(() => {
    async function read() {
      const [reminders, userId] = [new ReminderService(), store.user.getId()]
      setChoice({
        time: await reminders.getReminderTime(userId),
        weekdays: await reminders.getReminderWeekdays(userId),
        hasEnglishCourse: await learnsEnglish(store),
      })
    }
    void read()
  }, [store])

  if (!choice) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  const { time, weekdays, hasEnglishCourse } = choice

  async function save() {
    await new ReminderService().saveAndSetReminders(user.getId(), time, weekdays, logger, hasEnglishCourse)
    stateContainer.dispatch(loadUserReminder(user))
  }

  return (
    <NotificationPlan
      navigation={navigation}
      route={route}
      title={t('TITLE__REMINDER')}
      daysTitle={t('SUBTITLE_SETTINGS__WHICH_DAYS')}
      weekdays={weekdays}
      onChange={(changed) => setChoice({ ...choice, weekdays: changed })}
      save={save}
      declineIfUndecided={() => new ReminderService().saveNoReminderIfNotExisting(user.getId())}
    >
      <TimeField
        label={t('SUBTITLE_SETTINGS__WHICH_TIME')}
        value={time}
        onChange={(changed) => setChoice({ ...choice, time: changed })}
      />
    </NotificationPlan>
  )
}
