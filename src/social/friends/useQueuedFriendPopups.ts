import { useFocusEffect } from '@react-navigation/native'
import { useCallback } from 'react'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'

const PAUSE_MS = 500

/** Shows what came from friends during a match or a training, soon after the screen has the focus. */
export function useQueuedFriendPopups(navigation: ScreenProps['navigation']) {
  const { stateContainer } = useStore()
  useFocusEffect(
    useCallback(() => {
      const timer = setTimeout(() => {
        const { friendRequestReceivedPopups, friendRequestAcceptedPopups } = stateContainer.getState().ticker
        const [request] = friendRequestReceivedPopups
        const [answer] = friendRequestAcceptedPopups
        if (request) navigation.navigate('FriendRequestReceivedPopup', { popupData: request, clearPopups: true })
        else if (answer) navigation.navigate('FriendRequestAcceptedPopup', { popupData: answer, clearPopups: true })
      }, PAUSE_MS)
      return () => clearTimeout(timer)
    }, [navigation, stateContainer]),
  )
}
