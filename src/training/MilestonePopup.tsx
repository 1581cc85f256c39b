import type { Navigation } from '#/core/navigationRef'
import type { MilestoneModel } from '#/core/records/MilestoneModel'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { PopupInfoCenter } from '#/ui/popups/PopupInfoCenter'
import { useClosing } from '#/ui/popups/popupRoute'
import { pullMilestoneTrigger, triggerLabel } from './milestoneTriggers'
import { useMilestone } from './useMilestone'
import { useMilestonePicture } from './useMilestonePicture'

interface Props {
  milestone: MilestoneModel
  navigation: Navigation
  /** Also called when there is nothing to show: a milestone without a button has no popup. */
  onClose: () => void
}

const SLOTS = ['primary', 'secondary', 'tertiary'] as const

/** Tells of a reached milestone over the screen that shows it. */
export function MilestonePopup({ milestone, navigation, onClose }: Props) {
  const store = useStore()
  const texts = useMilestone(milestone, 'popup', onClose)
  const picture = useMilestonePicture(milestone)
  const triggers = (milestone.getDataTrigger() ?? []).slice(0, SLOTS.length)
  if (!texts) return null
  const buttons = triggers.map((trigger, index) => ({
    [`${SLOTS[index]}ButtonText`]: triggerLabel(trigger),
    [`${SLOTS[index]}ButtonColor`]: store.colorPrimary,
    [`${SLOTS[index]}ButtonAfterClose`]: () =>
      void pullMilestoneTrigger(store, navigation, trigger, milestone).catch((error) => store.logger.logWarning(error)),
  }))
  return (
    <PopupInfoCenter
      opensByItself
      {...Object.assign({}, ...buttons)}
      header={texts.title}
      infoText={texts.text}
      picturePath={picture}
      resize="contain"
      stretchImage
      cancelable
      primaryColoredButton={triggers.length}
      closePopUp={onClose}
      xClose={onClose}
    />
  )
}

export function MilestonePopupScreen(screen: ScreenProps<'MilestonePopup'>) {
  const close = useClosing(screen)
  return <MilestonePopup milestone={screen.route.params.milestone} navigation={screen.navigation} onClose={close} />
}
