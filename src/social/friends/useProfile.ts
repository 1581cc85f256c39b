import { useEffect, useState } from 'react'
import type { PublicInfo } from '#/backend/areas/userBranches'
import type { Snapshot } from '#/backend/database'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { EventModel } from '#/core/records/EventModel'
import { useStore } from '#/core/useStore'
import { useShown } from '#/ui/useShown'
import type { ShownUser } from './FriendsListEntry'

const PATIENCE_MS = 5000

/** The public profile of a user. Without an answer, it falls back to `user`. */
export function usePublicInfo(user: ShownUser) {
  const store = useStore()
  const [info, setInfo] = useState<Partial<PublicInfo>>({})
  const [loading, setLoading] = useState(true)
  useShown(() => {
    let isShown = true
    const finish = () => isShown && setLoading(false)
    const timer = setTimeout(finish, store.isConnected ? PATIENCE_MS : 0)
    new FirebaseDatabaseService(store.user, store.logger)
      .getPublicInfo(user.firebaseId)
      .then(
        (found) => isShown && found && setInfo(found),
        (error) => store.logger.logWarning(error),
      )
      .finally(finish)
    return () => {
      isShown = false
      clearTimeout(timer)
    }
  }, [user.firebaseId])
  return {
    loading,
    shown: {
      name: info.name || user.name || '',
      character: info.character || user.character || '',
      score: info.score || user.score || 0,
      playingTime: info.timePlayed || (user.timePlayed ?? 10),
      starCount: info.starCount || 0,
    },
  }
}

interface CommonEvent {
  key: string
  event: EventModel
}

const FIRST_EVENTS = 50

/** The results of the matches with a friend, the newest first; undefined until they are known. */
export function useCommonEvents(friendId: string) {
  const store = useStore()
  const [count, setCount] = useState(FIRST_EVENTS)
  const [events, setEvents] = useState<CommonEvent[]>()
  const [hasMore, setHasMore] = useState(false)
  useEffect(() => {
    const cloud = new FirebaseDatabaseService(store.user, store.logger)
    const show = (snapshot: Snapshot) => {
      const entries = Object.entries((snapshot.val() ?? {}) as Record<string, { event: object }>)
      const found = entries.map(([key, entry]) => ({ key, event: EventModel.createFromObject(entry.event) }))
      setEvents(found.sort((a, b) => b.event.getTimestamp() - a.event.getTimestamp()))
      setHasMore(found.length === count)
    }
    return cloud.addFriendCommonEventsHandler(store.user.getFirebaseId(), friendId, show, count)
  }, [store, friendId, count])
  const loadMore = () => hasMore && events && setCount(2 * events.length)
  return { events, hasMore, loadMore }
}
