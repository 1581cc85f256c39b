import { useEffect, useRef, useState } from 'react'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import type { MilestoneModel } from '#/core/records/MilestoneModel'
import { useStore } from '#/core/useStore'
import { MilestonesService } from './MilestonesService'

/**
 * A milestone's texts, once they are filled in. It counts as shown from then on. `fails` is called, once, when it can't
 * be shown; a popup is offered only once even then.
 */
export function useMilestone(milestone: MilestoneModel, place: 'screen' | 'popup', fails: () => void) {
  const store = useStore()
  const [texts, setTexts] = useState<{ title: string; text: string }>()
  const latestFails = useRef(fails)
  latestFails.current = fails

  useEffect(() => {
    let isShown = true
    async function load() {
      const service = new MilestonesService(store)
      const title = await service.getMilestoneTitle(milestone)
      const text = await service.getMilestoneText(milestone)
      if (!isShown) return
      const canShow = ![title, text].includes(AppConfig.MILESTONE_UNFORMATABLE)
      if (canShow || place === 'popup') await service.setMilestoneExecuted(milestone)
      if (!canShow) throw new Error(EVENT_NAMES.MILESTONE_CANT_SHOW_POPUP_KEY_UNKNOWN)
      store.logger.logEvent(EVENT_NAMES.MILESTONE_POPUP_SHOWN, {
        milestoneId: milestone.getMilestoneId(),
        text: milestone.getDefaultDataText(),
      })
      setTexts({ title, text })
    }
    load().catch((error) => {
      store.logger.logError(error, EVENT_NAMES.MILESTONE_CANT_SHOW_POPUP_KEY_UNKNOWN)
      if (isShown) latestFails.current()
    })
    return () => {
      isShown = false
    }
  }, [milestone, place, store])
  return texts
}
