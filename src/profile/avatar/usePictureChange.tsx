import { useState } from 'react'
import { canLogIn } from '#/accounts/canLogIn'
import { AppConfig } from '#/core/AppConfig'
import type { Navigation } from '#/core/navigationRef'
import { useStore } from '#/core/useStore'
import { type TextKey, t } from '#/texts/texts'
import { Modal } from '#/ui/layout/Modal'
import { PopupInfoCenter } from '#/ui/popups/PopupInfoCenter'
import { PictureOptionsPopup, type PictureType } from './PictureOptionsPopup'

/**
 * Lets users change their photo. A screen that offers it draws `pictureLayer` above everything else. `refusal`
 * labels the button that refuses the registration for it.
 */
export function usePictureChange(navigation: Navigation, refusal: TextKey = 'GLOBAL__CANCEL') {
  const store = useStore()
  const [pictureType, setPictureType] = useState<PictureType>()
  const [noRegistration, setNoRegistration] = useState(false)

  /** Photos need an account with a login. */
  function changeUserPicture(type: PictureType) {
    if (canLogIn(store.user)) setPictureType(type)
    else setNoRegistration(true)
  }

  const showPictureOptions = () =>
    navigation.navigate('NavigateablePopupBottom', {
      cancelable: false,
      header: t('PROFILE_PICTURE_TITLE'),
      infoText: t('BUTTON_TITLE__CHOOSE_YOUR_PICTURE_OPTION'),
      picturePath: AppConfig.MASCOT_MAP.camera,
      primaryButtonText: t('PROFILE_PICTURE__GALLERY'),
      primaryButtonBeforeClose: () => changeUserPicture('gallery'),
      secondaryButtonText: t('PROFILE_PICTURE__CAMERA'),
      secondaryButtonBeforeClose: () => changeUserPicture('camera'),
      tertiaryButtonText: t('GLOBAL__CANCEL'),
      tertiaryButtonStyle: 'flat',
      primaryColoredButton: 3,
    })

  const stayUnregistered = () => setNoRegistration(false)
  const pictureLayer = (
    <>
      {pictureType && <PictureOptionsPopup pictureType={pictureType} onClose={() => setPictureType(undefined)} />}
      {noRegistration && (
        <Modal transparent onRequestClose={stayUnregistered}>
          <PopupInfoCenter
            closePopUp={stayUnregistered}
            primaryColoredButton={2}
            header={t('ERROR_PLAYER_PROFILE__YOU_ARE_NOT_REGISTERED_TITLE')}
            infoText={t('ERROR_PLAYER_PROFILE__YOU_ARE_NOT_REGISTERED_MESSAGE')}
            primaryButtonText={t('BUTTON__REGISTER')}
            primaryButtonAfterClose={() => navigation.navigate('Registration')}
            secondaryButtonText={t(refusal)}
            secondaryButtonStyle="secondary"
          />
        </Modal>
      )}
    </>
  )
  return { showPictureOptions, pictureLayer, isPictureChanging: pictureType !== undefined }
}
