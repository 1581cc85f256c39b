import { answerNewsletter } from '#/accounts/answerNewsletter'
import { FirebaseDatabaseService } from '#/backend/FirebaseDatabaseService'
import { AppConfig } from '#/core/AppConfig'
import { ERROR_IDS } from '#/core/errorIds'
import { isOnShow, popUp } from '#/core/waitingPopups'
import { languagePage } from '#/texts/languagePage'
import { type TextKey, t } from '#/texts/texts'
import { TermsAndConditionsBoldComponent } from '#/ui/texts/TermsAndConditionsBoldComponent'
import type { HomeStart } from './useHomeStart'

function legalPopup(start: HomeStart, header: TextKey, text: TextKey, links: ('AGBLinks' | 'PrivacyLinks')[]) {
  const { store, navigation } = start
  const [first, second] = links.map(
    (kind) => () => navigation.navigate('Webview', { href: languagePage(AppConfig[kind]) }),
  )
  return {
    header: t(header),
    infoTextComponent: (
      <TermsAndConditionsBoldComponent
        isPopup
        text={t(text, { appName: AppConfig.FORK_NAME, userName: store.user.getName() })}
        onPressLink1={first}
        onPressLink2={second}
      />
    ),
    picturePath: AppConfig.MASCOT_MAP.termsConditions,
    primaryColoredButton: 1,
    cancelable: false,
  }
}

export function showTermsAndConditionsPopup(start: HomeStart) {
  const { user, logger } = start.store
  async function accept() {
    try {
      await start.entries.setShowTermsAndConditionsPopup(false)
      const firebaseId = user.getFirebaseId()
      const cloud = new FirebaseDatabaseService(user, logger)
      if (firebaseId) await cloud.setAcceptedTerms(firebaseId, Date.now())
    } catch (error) {
      logger.logWarning(error, ERROR_IDS.FIREBASEDATABASESERVICE_TERMS_CONDITIONS)
    }
  }
  popUp({
    kind: 'mustAnswer',
    key: 'terms',
    route: 'NavigateablePopupBottom',
    parameters: {
      ...legalPopup(start, 'DESCRIPTION_SETTINGS__TERMS_AND_CONDITIONS', 'POPUP_DESC__TERMS_AND_CONDITIONS', [
        'AGBLinks',
        'PrivacyLinks',
      ]),
      primaryButtonText: t('BUTTON__YES_AGREE'),
      primaryButtonAfterClose: accept,
    },
  })
}

export function showPrivacyPolicyPopup(start: HomeStart) {
  popUp({
    kind: 'mustAnswer',
    key: 'privacy',
    route: 'NavigateablePopupBottom',
    parameters: {
      ...legalPopup(start, 'DESCRIPTION_SETTINGS__PRIVACY_POLICY', 'POPUP_DESC__PRIVACY_POLICY', ['PrivacyLinks']),
      primaryButtonText: t('GLOBAL__OK'),
      primaryButtonAfterClose: () =>
        start.entries.setShowPrivacyPolicyPopup(false).catch((error) => start.store.logger.logWarning(error)),
    },
  })
}

/** Shows new terms and privacy policies, also on return to the foreground: they may have come while the app was open. */
export async function showNewLegalTexts(start: HomeStart): Promise<void> {
  const { entries } = start
  if ((await entries.getShowTermsAndConditionsPopup()) && !isOnShow('terms')) showTermsAndConditionsPopup(start)
  if ((await entries.getShowPrivacyPolicyPopup()) && !isOnShow('privacy')) showPrivacyPolicyPopup(start)
}

/** Asks once for each account whether it wants mails. */
export async function showPopupOptin(start: HomeStart) {
  const { store, entries } = start
  const { user } = store
  const wasAnswered = await entries.getOptinPopupShown(user.getFirebaseId())
  const isAnonymous = user.getProvider() === 'Anonymous'
  if (isAnonymous || user.getAcceptedOptInInfo() || wasAnswered || !AppConfig.ENABLE_SENDINBLUE) return
  const answer = (accepted: boolean) => async () => {
    await answerNewsletter(store, accepted, user.getProvider(), user.getMail())
    if (accepted) await entries.setShowOptInPopup(true).catch((error) => store.logger.logWarning(error))
  }
  popUp({
    kind: 'news',
    key: 'mails',
    route: 'NavigateablePopupBottom',
    parameters: {
      cancelable: false,
      header: t('TITLE_REGISRATION__I_LOVE_MAILS'),
      infoText: t('DESC__OPTIN_POPUP'),
      picturePath: AppConfig.MASCOT_MAP.mail,
      primaryColoredButton: 2,
      primaryButtonText: t('BUTTON_REGISTRAION__RECEIVE_MAILS'),
      primaryButtonAfterClose: answer(true),
      secondaryButtonText: t('BUTTON_REGISTRAION__NOT_NOW'),
      secondaryButtonStyle: 'flat',
      secondaryButtonAfterClose: answer(false),
    },
  })
}
