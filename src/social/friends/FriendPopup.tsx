import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import type { Character } from '#/ui/people/AvatarHelper'
import { ProfilePictureHelper } from '#/ui/people/ProfilePictureHelper'
import { PopupInfoBottom } from '#/ui/popups/PopupInfoBottom'
import { useClosing } from '#/ui/popups/popupRoute'
import { StyleConstants } from '#/ui/StyleConstants'
import { useLoaded } from '#/ui/useLoaded'

interface Props {
  screen: ScreenProps<'FriendRequestReceivedPopup' | 'FriendRequestAcceptedPopup'>
  character: Character
  header: string
  text: string
  acceptText: string
  /** The question stays when it rejects. */
  accept: () => Promise<void>
}

/** A question about another user, with the ways to say yes or not now. */
export function FriendPopup({ screen, character, header, text, acceptText, accept }: Props) {
  const store = useStore()
  const jersey = useLoaded(() => ProfilePictureHelper.getFriendAvatarPath(character, store), [character])
  const close = useClosing(screen, false)
  return (
    <PopupInfoBottom
      popupBackgroundColor={StyleConstants.COLORS.WHITE}
      cancelable={false}
      // Keeps the picture's place while it loads.
      picturePath={jersey.failure ? undefined : (jersey.value ?? {})}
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
