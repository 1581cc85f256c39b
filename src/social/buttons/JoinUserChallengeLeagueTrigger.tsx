import { useNavigation } from '@react-navigation/native'
import { useState } from 'react'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { DateHelper } from '#/core/DateHelper'
import { showMessage } from '#/core/showMessage'
import { useStore } from '#/core/useStore'
import { hasJoinedThisMonth, joinChallengeLeague } from '#/match/leagueEntry'
import { alert } from '#/platform/alerts'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type TextKey, t } from '#/texts/texts'
import { reasonOf } from '#/ui/popups/showFailure'
import { useLoaded } from '#/ui/useLoaded'
import { TriggerLink, type TriggerProps } from './triggerViews'

const GREY = '#aaaaaa'

/** Whether the user takes part in the month's challenge, alone or with a club. */
async function takesPart(store: ApplicationStore): Promise<boolean> {
  const { user, logger } = store
  if (await hasJoinedThisMonth(store, user)) return true
  const clubs = await new LocalDatabaseService(logger).getUserClubs(user.getId())
  return clubs.some((club) => DateHelper.isInCurrentMonth(club.getInCL()))
}

const refuse = (reason: TextKey) => showMessage('ALERT__YOU_CAN_NOT_JOIN_CHALLENGE_LEAGUE_TITLE', reason)

/** Enters the user into the month's challenge of the sponsor, whose terms come first. */
export function JoinUserChallengeLeagueTrigger({ isInside }: TriggerProps) {
  const store = useStore()
  const navigation = useNavigation()
  const [hasJustJoined, setHasJustJoined] = useState(false)
  const { value: hasJoined } = useLoaded(() => takesPart(store), [store])
  const userIsInCL = hasJustJoined || hasJoined

  async function accept(challengeKey: string) {
    try {
      await joinChallengeLeague(store, challengeKey)
      setHasJustJoined(true)
    } catch (error) {
      store.logger.logWarning(error)
      refuse(reasonOf(error))
    }
  }
  function askToJoin() {
    const challenge = store.sponsor.getChallenge()
    if (!store.isConnected) return refuse('ALERT__NO_CONNECTION_MESSAGE')
    if (!challenge?.Key) return refuse('MESSAGE_CHALLENGE__NO_CHALLENGE_FOR_THIS_SPONSOR')
    const showTerms = () => navigation.navigate('Webview', { href: challenge.Rules })
    alert(t('ALERT__CHALLENGE_TERMS_TITLE'), t('ALERT__CHALLENGE_TERMS_MESSAGE'), [
      { text: t('ALERT_BUTTON__SHOW_TERMS'), onPress: showTerms },
      { text: t('BUTTON__ACCEPT'), onPress: () => void accept(challenge.Key), isPreferred: true },
      { text: t('ALERT_BUTTON__DECLINE'), style: 'cancel' },
    ])
  }
  if (userIsInCL) return null
  const text = t('BUTTON__JOIN_CHALLENGE_LEAGUE')
  return <TriggerLink isInside={isInside} text={text} color={GREY} onPress={askToJoin} />
}
