import { alert } from '#/platform/alerts'
import { t } from '#/texts/texts'

/** A test that was left can't be resumed. */
export const askToLeaveTest = (leave?: () => void): void =>
  alert(t('ALERT_MATCH__LEAVE_TITLE'), t('ALERT_MATCH__LEAVE_BEFORE_START_MESSAGE'), [
    { text: t('GLOBAL__YES'), onPress: leave },
    { text: t('GLOBAL__NO'), style: 'cancel' },
  ])
