import { useEffect, useRef, useState } from 'react'
import type { ScreenProps } from '#/core/routes'
import { TickerActions } from '#/core/state/actions'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import type { Character } from '#/ui/people/AvatarHelper'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'
import { PopupInfoBottom } from '#/ui/popups/PopupInfoBottom'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { StyleConstants } from '#/ui/StyleConstants'

const clearActions = {
  FriendRequestReceivedPopup: TickerActions.clearFriendRequestReceivedPopups,
  FriendRequestAcceptedPopup: TickerActions.clearFriendRequestAcceptedPopups,
}

interface Props {
  screen: ScreenProps<keyof typeof clearActions>
  character: Character
  header: string
  text: string
  acceptText: string
  /** Runs when the popup has gone, so that it can open the next one. */
  onAccepted: () => void
}

/** Somebody, a question about them, and the ways to say yes or not now. */
export function FriendPopup({ screen, character, header, text, acceptText, onAccepted }: Props) {
  const { navigation, route } = screen
  const { stateContainer } = useStore()
  const colorPrimary = useStore((store) => store.colorPrimary)
  const picture = useJersey(character)
  const isAccepted = useRef(false)

  // Before the course home has the focus again: it opens what waits.
  useEffect(
    () =>
      navigation.addListener('beforeRemove', () => {
        if (route.params.clearPopups) stateContainer.dispatch(clearActions[route.name as keyof typeof clearActions]())
      }),
    [navigation, route, stateContainer],
  )

  if (picture === undefined) return null
  return (
    <PopupInfoBottom
      popupBackgroundColor={StyleConstants.COLORS.WHITE}
      colorPrimary={colorPrimary}
      cancelable={false}
      picturePath={picture}
      resize="contain"
      header={header}
      infoText={text}
      primaryColoredButton={2}
      primaryButtonText={acceptText}
      primaryButtonBeforeClose={() => {
        isAccepted.current = true
      }}
      secondaryButtonText={t('BUTTON__NOT_NOW')}
      secondaryButtonStyle="flat"
      closePopUp={() => {
        goBackFrom(screen)
        if (isAccepted.current) onAccepted()
      }}
    />
  )
}

/** The address of somebody's jersey; '' when it can't be had, and undefined until that is known. */
function useJersey(character: Character) {
  const store = useStore()
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    let isShown = true
    const show = (found: string) => isShown && setAddress(found)
    // The question matters more than the picture.
    const timer = setTimeout(() => show(''), 3000)
    ProfilePictureHelper.getFriendAvatarPath(character, store)
      .catch((error) => {
        store.logger.logWarning(error)
        return ''
      })
      .then((found) => {
        clearTimeout(timer)
        show(found)
      })
    return () => {
      isShown = false
      clearTimeout(timer)
    }
  }, [store, character])
  return address
}
