import type { ScreenProps } from '#/core/routes'
import { t } from '#/texts/texts'
import { PopupInfo } from '#/ui/popups/PopupInfo'
import { useClosing } from '#/ui/popups/popupRoute'
import { readEventText } from './eventRuns'
import { openAddress } from './openAddress'

/** A message that asks to be read at once. Its button follows the link that it may have. */
export function TickerMessagePopup(screen: ScreenProps<'TickerMessagePopup'>) {
  const event = screen.route.params.popupData
  const { link, linkText } = event.getOutsideTriggerValues()[0]?.value ?? {}
  // Only the feed's card sets words in bold.
  const { runs } = readEventText(String(event.getEventValues()[0] ?? ''))
  const close = useClosing(screen)
  const follow = () => {
    close()
    if (link) openAddress(screen.navigation, String(link))
  }
  return (
    <PopupInfo
      cancelable
      header={t('TICKER_MESSAGE__TITLE')}
      infoText={runs.map(({ text }) => text).join('')}
      primaryColoredButton={1}
      primaryButtonText={link && linkText ? String(linkText) : t('GLOBAL__OK')}
      primaryButtonAction={follow}
      closePopUp={close}
    />
  )
}
