import { useEffect, useState } from 'react'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { isCurrentUser } from '#/core/isCurrentUser'
import { type Friend, readEach, readFriend } from '#/core/untrusted'
import { useStore } from '#/core/useStore'

/** The user's friends by their ids, and every change to them; undefined until it is known whether there are any. */
export function useFriends(): Record<string, Friend> | undefined {
  const store = useStore()
  const friends = useStore((current) => current.friends)
  const firebaseId = useStore((current) => current.user.getFirebaseId())
  const [isKnown, setIsKnown] = useState(!firebaseId)
  useEffect(() => {
    if (!firebaseId) return
    const { user, logger } = store
    const cloud = new FirebaseDatabaseService(user, logger)
    return cloud.addFriendsHandler(firebaseId, (snapshot) => {
      if (!isCurrentUser(store, user)) return
      store.friends = readEach(snapshot.val(), readFriend) ?? {}
      setIsKnown(true)
    })
  }, [store, firebaseId])
  return isKnown || Object.keys(friends).length > 0 ? friends : undefined
}
