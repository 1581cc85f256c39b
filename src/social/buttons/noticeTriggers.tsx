import { useNavigation } from '@react-navigation/native'
import { useMemo, useState } from 'react'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { SendinBlueService } from '#/backend/SendinBlueService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { notePlace } from '#/core/navigationRef'
import { EventModel } from '#/core/records/EventModel'
import { MilestoneModel } from '#/core/records/MilestoneModel'
import { updateEvents } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { canNotifyWhenClosed, getPushToken, hasPermission, requestPermission } from '#/platform/notifications'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { t } from '#/texts/texts'
import { pullMilestoneTrigger, triggerLabel } from '#/training/milestoneTriggers'
import { showFailure } from '#/ui/popups/showFailure'
import { useShown } from '#/ui/useShown'
import { TriggerButton, TriggerLink, type TriggerProps, textOf } from './triggerViews'

/** The buttons of the reached milestone. */
export function MilestoneTrigger({ event }: TriggerProps) {
  const store = useStore()
  const navigation = useNavigation()
  const milestone = useMemo(() => MilestoneModel.createFromDbObject(event.getEventOptions()[0] ?? {}), [event])
  const triggers = milestone.getDataTrigger()
  if (!Array.isArray(triggers)) return null
  return triggers.map((trigger, index) => (
    <TriggerButton
      // biome-ignore lint/suspicious/noArrayIndexKey: a milestone's buttons stay as they are
      key={index}
      text={triggerLabel(trigger)}
      onPress={() => pullMilestoneTrigger(store, navigation, trigger, milestone, 'ticker')}
    />
  ))
}

/** Makes the event say that notifications are active, without a button. */
async function finishNotificationEvent({ user, logger }: ApplicationStore, event: EventModel) {
  const finished = EventModel.copyByValue(event)
  finished.setEventOptions([{ mode: '2' }])
  finished.setOutsideTriggerValues([])
  await new LocalDatabaseService(logger).updateEvent(user, finished, true)
}

export function NotificationTrigger({ event }: TriggerProps) {
  const store = useStore()
  const [isDone, setIsDone] = useState(false)
  async function askNotification() {
    const { user, logger } = store
    if (!(await hasPermission()))
      await requestPermission().catch((error) => logger.logWarning(error, 'NOTIFICATION_ASK_ERROR'))
    await finishNotificationEvent(store, event)
    setIsDone(true)
    const token = await getPushToken()
    if (!token || !user.getFirebaseId()) return
    const cloud = new FirebaseDatabaseService(user, logger)
    cloud.saveNewNotificationToken(user.getFirebaseId(), token).catch((error) => logger.logWarning(error))
  }
  if (isDone || !canNotifyWhenClosed) return null
  return <TriggerButton text={t('BUTTON__ACCEPT_NOTIFICATION')} onPress={askNotification} />
}

export function LinkTrigger({ value, isInside }: TriggerProps) {
  const navigation = useNavigation()
  const open = () => navigation.navigate('Webview', { href: textOf(value.link) })
  return <TriggerLink isInside={isInside} text={textOf(value.linkText)} onPress={open} />
}

/** Sends the mail again by which users confirm their address. Once they have, the event goes. */
export function OptinMailTrigger({ value }: TriggerProps) {
  const store = useStore()
  const { user } = store
  const navigation = useNavigation()
  const [optInMailWasSent, setOptInMailWasSent] = useState(false)
  async function finishEvent() {
    await new LocalDatabaseService(store.logger).deleteDoubleOptInEvent(user)
    store.stateContainer.dispatch(updateEvents(user))
  }
  async function checkConfirmation() {
    if (await new SendinBlueService(store).wasOptInDoubleConfirmed()) await finishEvent()
  }
  // They confirm it in their mails, and come back.
  useShown(() => {
    if (store.isConnected) checkConfirmation().catch((error) => store.logger.logWarning(error))
  })
  async function resendOptInMail() {
    const isStillThere = notePlace()
    const outcome = await new SendinBlueService(store).resendOptInMail(textOf(value.campaignMail) || user.getMail())
    if (outcome === 'failed') return showFailure()
    if (outcome === 'confirmed') return finishEvent()
    setOptInMailWasSent(true)
    if (!isStillThere()) return
    navigation.navigate('NavigateablePopupCenter', {
      header: t('OPTIN_POPUP_RESENT_TITLE'),
      preText: t('OPTIN_POPUP_RESENT_MESSAGE'),
      primaryButtonText: t('GLOBAL__OK'),
      closeOnX: true,
      cancelable: false,
    })
  }
  return <TriggerButton text={t('OPTIN_INFO_RESEND_BUTTON')} onPress={resendOptInMail} disabled={optInMailWasSent} />
}
