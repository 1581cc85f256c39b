import { useRef, useState } from 'react'
import { AppConfig } from '#/core/AppConfig'
import type { UserLanguageModel } from '#/core/records/UserLanguageModel'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { PopupInfoBottom } from '#/ui/popups/PopupInfoBottom'
import { showFailure } from '#/ui/popups/showFailure'
import { useBackKey } from '#/ui/useBackKey'
import { useOnce } from '#/ui/useOnce'
import { estimateWait, OpponentSearch } from './OpponentSearch'

interface Props {
  activeUserLanguage: UserLanguageModel
  closePopup: () => void
}

/** Looks for an opponent as long as it is there. It closes when there is one, and when the search ends without. */
export function SearchingOpponentPopup({ activeUserLanguage, closePopup }: Props) {
  const store = useStore()
  const [estimatedWaitingTime] = useState(() => estimateWait())
  const search = useRef<OpponentSearch>(undefined)
  const isOpen = useRef(true)
  /** Only the first call counts: the card reports that it has left when the next search may be open already. */
  const close = () => {
    if (isOpen.current) closePopup()
    isOpen.current = false
  }

  useOnce(() => {
    const onEnd = (failure?: unknown) => {
      close()
      if (failure) showFailure(undefined, failure)
    }
    search.current = new OpponentSearch(store, activeUserLanguage, { onEnd, isNoted: true })
    void search.current.startMatchMaking()
  })

  const abort = () => void search.current?.abortMatchMaking().catch((error) => store.logger.logWarning(error))
  useBackKey(() => {
    abort()
    close()
  })

  return (
    <PopupInfoBottom
      header={t('TITLE__SEARCHING_OPPONENT')}
      infoText={t('INFO__MATCH_GET_READY')}
      popupAnimationPath={AppConfig.MASCOT_MAP.searchingOpponentAnimation}
      progressBar
      estimatedWaitingTime={estimatedWaitingTime}
      primaryColoredButton={2}
      secondaryButtonText={t('GLOBAL__CANCEL')}
      secondaryButtonStyle="flat"
      secondaryButtonAfterClose={abort}
      cancelable={false}
      closePopUp={close}
    />
  )
}
