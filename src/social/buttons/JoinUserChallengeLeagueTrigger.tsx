import { useNavigation } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { whileConnected } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { ApplicationStore } from '#/core/ApplicationStore'
import { DateHelper } from '#/core/DateHelper'
import { useStore } from '#/core/useStore'
import { alert } from '#/platform/alerts'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { type TextKey, t } from '#/texts/texts'
import { TriggerLink, type TriggerProps } from './triggerViews'

const GREY = '#aaaaaa'

/** Whichever challenge it was, and whether the user joined alone or with a club. */
async function hasJoinedThisMonth({ user, logger }: ApplicationStore): Promise<boolean> {
  const database = new LocalDatabaseService(logger)
  const leagues = await database.getChallengeLeagues(user.getId())
  if (leagues.some(({ Accepted }) => DateHelper.isInCurrentMonth(Accepted))) return true
  const clubs = await database.getUserClubs(user.getId())
  return clubs.some((club) => DateHelper.isInCurrentMonth(club.getInCL()))
}

/** The device remembers it only once the user really is in the league. */
async function join({ user, logger }: ApplicationStore, challengeKey: string) {
  const time = Date.now()
  await whileConnected(new FirebaseDatabaseService(user, logger).joinChallengeLeague(user, time, challengeKey))
  await new LocalDatabaseService(logger).saveChallengeLeagueJoined(user.getId(), time, challengeKey)
}

function refuse(reason: TextKey) {
  alert(t('ALERT__YOU_CAN_NOT_JOIN_CHALLENGE_LEAGUE_TITLE'), t(reason), [{ text: t('ALERT__OK') }])
}

/** Enters the user into the month's challenge of the sponsor, whose terms come first. */
export function JoinUserChallengeLeagueTrigger({ isInside }: TriggerProps) {
  const store = useStore()
  const navigation = useNavigation()
  const [userIsInCL, setUserIsInCL] = useState(false)
  useEffect(() => {
    let isShown = true
    hasJoinedThisMonth(store).then(
      (hasJoined) => isShown && setUserIsInCL(hasJoined),
      (error) => store.logger.logWarning(error),
    )
    return () => {
      isShown = false
    }
  }, [store])

  async function accept(challengeKey: string) {
    try {
      await join(store, challengeKey)
      setUserIsInCL(true)
    } catch (error) {
      store.logger.logWarning(error)
      refuse('ALERT__OTHER_ERROR_MESSAGE')
    }
  }
  function joinChallengeLeague() {
    const challenge = store.sponsor.getChallenge()
    if (!store.isConnected) return refuse('ALERT__NO_CONNECTION_MESSAGE')
    if (!challenge?.Key) return refuse('MESSAGE_CHALLENGE__NO_CHALLENGE_FOR_THIS_SPONSOR')
    const showTerms = () => navigation.navigate('Webview', { href: challenge.Rules })
    alert(t('ALERT__CHALLENGE_TERMS_TITLE'), t('ALERT__CHALLENGE_TERMS_MESSAGE'), [
      { text: t('ALERT_BUTTON__SHOW_TERMS'), onPress: showTerms },
      { text: t('BUTTON__ACCEPT'), onPress: () => void accept(challenge.Key) },
      { text: t('ALERT_BUTTON__DECLINE') },
    ])
  }
  if (userIsInCL) return null
  const text = t('BUTTON__JOIN_CHALLENGE_LEAGUE')
  return <TriggerLink isInside={isInside} text={text} color={GREY} onPress={joinChallengeLeague} />
}
