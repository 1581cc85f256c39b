import { useEffect, useState } from 'react'
import type { Snapshot } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import type { LeaguePlayer } from '#/core/records/monthlyChallenge'
import { useStore } from '#/core/useStore'
import { rankPlayers } from './playersTable'

/** The user's points league, and every change to it. */
export function useLeaguePlayers() {
  const store = useStore()
  const isConnected = useStore((current) => current.isConnected)
  const leagueId = useStore((current) => current.user.getQuorvoLeague())
  const [leagueData, setLeagueData] = useState<LeaguePlayer[]>([])
  const [hasFailed, setHasFailed] = useState(false)

  // biome-ignore lint/correctness/useExhaustiveDependencies: what failed without a connection is tried again with one
  useEffect(() => {
    setHasFailed(false)
    if (!leagueId) return
    const { user, logger } = store
    const cloud = new FirebaseDatabaseService(user, logger)
    const fail = (error: unknown) => {
      logger.logWarning(error)
      setHasFailed(true)
    }
    /** Stores the user's new league after a full one was split. Without a new one, the next list has the user again. */
    const changeLeague = async () => {
      const current = await cloud.getCurrentQuorvoLeague(user)
      if (current && current !== leagueId)
        await store.changeUser(user.getId(), (record) => record.setQuorvoLeague(current))
    }
    const playersHandler = (snapshot: Snapshot) => {
      const members: [string, unknown][] = []
      snapshot.forEach((member) => void members.push([member.key, member.val()]))
      const players = rankPlayers(members, user.getFirebaseId())
      if (players) setLeagueData(players)
      else changeLeague().catch(fail)
    }
    return cloud.addQuorvoLeaguePlayersHandler(leagueId, playersHandler, fail)
  }, [store, leagueId, isConnected])

  return { leagueData, hasFailed: hasFailed || !leagueId }
}
