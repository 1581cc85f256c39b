import { useEffect, useState } from 'react'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import type { Character } from '#/ui/people/AvatarHelper'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'
import { PopupInfoBottom } from '#/ui/popups/PopupInfoBottom'
import { useClosing } from '#/ui/popups/popupRoute'
import { StyleConstants } from '#/ui/StyleConstants'

interface Props {
  screen: ScreenProps<'FriendRequestReceivedPopup' | 'FriendRequestAcceptedPopup'>
  character: Character
  header: string
  text: string
  acceptText: string
  /** The question stays when it rejects. */
  accept: () => Promise<void>
}

/** Somebody, a question about them, and the ways to say yes or not now. */
export function FriendPopup({ screen, character, header, text, acceptText, accept }: Props) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const picture = useJersey(character)
  const close = useClosing(screen, false)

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
      primaryButtonBeforeClose={accept}
      secondaryButtonText={t('BUTTON__NOT_NOW')}
      secondaryButtonStyle="flat"
      closePopUp={close}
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
