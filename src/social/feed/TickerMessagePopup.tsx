import type { Navigation } from '#/core/navigationRef'
import type { EventModel } from '#/core/records/EventModel'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { PopupInfo } from '#/ui/popups/PopupInfo'
import { openAddress } from './openAddress'

interface Props {
  event: EventModel
  navigation: Navigation
  onClose: () => void
}

/** A message that asks to be read at once. Its button follows the link that it may have. */
export function TickerMessagePopup({ event, navigation, onClose }: Props) {
  const colorPrimary = useStore((store) => store.colorPrimary)
  const { link, linkText } = event.getOutsideTriggerValues()[0]?.value ?? {}
  const close = () => {
    onClose()
    if (link) openAddress(navigation, String(link))
  }
  return (
    <PopupInfo
      cancelable
      colorPrimary={colorPrimary}
      header={t('TICKER_MESSAGE__TITLE')}
      infoText={String(event.getEventValues()[0] ?? '')}
      primaryColoredButton={1}
      primaryButtonText={link && linkText ? String(linkText) : t('GLOBAL__OK')}
      primaryButtonAction={close}
      closePopUp={onClose}
    />
  )
}
