import { AppConfig } from '#/core/AppConfig'
import { t } from '#/texts/texts'
import { PopupInfo } from '#/ui/popups/PopupInfo'
import { PopupInfoBottom } from '#/ui/popups/PopupInfoBottom'
import { PopupInfoCenter } from '#/ui/popups/PopupInfoCenter'
import { type Group, noop, picture } from './samples'

export const popups = {
  popup: () => (
    <PopupInfoCenter
      closePopUp={noop}
      cancelable
      header={t('ALERT__DELETE_USER_TITLE')}
      picturePath={AppConfig.MASCOT_MAP.camera}
      infoText={t('ALERT__DELETE_USER_MESSAGE')}
      primaryButtonText={t('GLOBAL__DELETE')}
      primaryButtonBubble={3}
      primaryColoredButton={1}
      secondaryButtonText={t('GLOBAL__CANCEL')}
      secondaryButtonStyle="flat"
    />
  ),
  popupFeedback: () => (
    <PopupInfoCenter
      closePopUp={noop}
      xClose={noop}
      header={t('CANCEL_FEEDBACK__TITLE')}
      infoText={t('CANCEL_FEEDBACK__TEXT')}
      showFeedbackText
      primaryColoredButton={3}
      primaryButtonText={t('CANCEL_FEEDBACK__SEND')}
      secondaryButtonText={t('GLOBAL__CANCEL')}
      secondaryButtonStyle="secondary"
      secondaryButtonBubble="+50"
    />
  ),
  popupLocked: () => (
    <PopupInfoCenter
      closePopUp={noop}
      xClose={noop}
      header="Colours"
      picturePath={picture}
      pictureSize="fullWidth"
      pictureLocked
      infoText={t('ALERT__DELETE_USER_MESSAGE')}
      primaryButtonText="One"
      secondaryButtonText="Two"
      tertiaryButtonText="Three"
      fourthButtonText="Four"
      fourthButtonStyle="flat"
      primaryColoredButton={3}
    />
  ),
  popupBottom: () => (
    <PopupInfoBottom
      closePopUp={noop}
      xClose={noop}
      cancelable
      header={t('ALERT__DELETE_USER_TITLE')}
      popupAnimationPath={AppConfig.MASCOT_MAP.searchingOpponentAnimation}
      infoText={t('ALERT__DELETE_USER_MESSAGE')}
      progressBar
      estimatedWaitingTime={5.3}
      primaryButtonText={t('GLOBAL__DELETE')}
      fourthButtonText={t('GLOBAL__CANCEL')}
    />
  ),
  popupInside: () => (
    <PopupInfo
      closePopUp={noop}
      xClose={noop}
      cancelable
      header={t('ALERT__DELETE_USER_TITLE')}
      picturePath={picture}
      infoText={t('ALERT__DELETE_USER_MESSAGE')}
      primaryButtonText={t('GLOBAL__DELETE')}
      primaryButtonAction={noop}
      secondaryButtonText={t('GLOBAL__CANCEL')}
    />
  ),
} satisfies Group
