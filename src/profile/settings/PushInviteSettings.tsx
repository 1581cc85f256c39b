import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { loadUserMatchReminder } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { learnsEnglish } from '#/notifications/learnsEnglish'
import { PushInviteService } from '#/notifications/PushInviteService'
import type { Weekdays } from '#/notifications/ReminderService'
import { t } from '#/texts/texts'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'
import { useLoaded } from '#/ui/useLoaded'
import { NotificationPlan } from './NotificationPlan'
import { TimeField } from './TimeField'

interface Choice {
  startTime: Date
  endTime: Date
  activeWeekdays: Weekdays
  hasEnglishCourse: boolean
}

/** Between which times and on which days the app may invite to a match. */
export function PushInviteSettings({ navigation, route }: ScreenProps<'PushInviteSettings'>) {
  const store = useStore()
  const { user, logger, stateContainer } = store
  const { value: stored } = useLoaded(async (): Promise<Choice> => {
    const invitations = new PushInviteService()
    return {
      startTime: await invitations.getPushInviteStartTime(user.getId()),
      endTime: await invitations.getPushInviteEndTime(user.getId()),
      activeWeekdays: await invitations.getPushInviteWeekdays(user.getId()),
      hasEnglishCourse: await learnsEnglish(store),
    }
  }, [store])
  const [changed, setChoice] = useState<Choice>()
  const choice = changed ?? stored

  if (!choice) return <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />

  async function save({ startTime, endTime, activeWeekdays, hasEnglishCourse }: Choice) {
    const invitations = new PushInviteService()
    await invitations.saveAndSetPushInvites(user, startTime, endTime, activeWeekdays, logger, hasEnglishCourse)
    stateContainer.dispatch(loadUserMatchReminder(user))
  }

  const ends = [
    { key: 'startTime', label: t('GLOBAL__FROM') },
    { key: 'endTime', label: t('GLOBAL__TO') },
  ] as const
  return (
    <NotificationPlan
      navigation={navigation}
      route={route}
      title={t('TITLE__PUSH_INVITE')}
      daysTitle={t('SUBTITLE_SETTINGS__PUSH_INVITE_WHICH_DAYS')}
      weekdays={choice.activeWeekdays}
      onChange={(activeWeekdays) => setChoice({ ...choice, activeWeekdays })}
      save={() => save(choice)}
      onPermission={(isAllowed) => logger.logEvent(`PushInvite_Notifications_${isAllowed ? 'Allowed' : 'Not_Allowed'}`)}
      declineIfUndecided={() => new PushInviteService().saveNoPushInvitesIfNotExisting(user.getId())}
    >
      <View style={styles.row}>
        {ends.map(({ key, label }) => (
          <View key={key} style={styles.end}>
            <RegularText text={label} />
            <TimeField label={label} value={choice[key]} onChange={(time) => setChoice({ ...choice, [key]: time })} />
          </View>
        ))}
      </View>
    </NotificationPlan>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', backgroundColor: StyleConstants.COLORS.WHITE },
  end: { flex: 1, alignItems: 'center', paddingTop: StyleConstants.PADDING_SMALL },
})
