import { useEffect, useRef, useState } from 'react'
import { AppConfig } from '#/core/AppConfig'
import { EVENT_NAMES } from '#/core/eventNames'
import type { MilestoneModel } from '#/core/records/MilestoneModel'
import { useStore } from '#/core/useStore'
import { MilestonesService } from './MilestonesService'

/**
 * A milestone's texts, once they are filled in. A popup counts as shown as soon as it is put up, a screen when it has its
 * texts. `passOver` is called, once, when there is nothing to show.
 */
export function useMilestone(milestone: MilestoneModel, place: 'screen' | 'popup', passOver: () => void) {
  const store = useStore()
  const [texts, setTexts] = useState<{ title: string; text: string }>()
  const latestPassOver = useRef(passOver)
  latestPassOver.current = passOver

  useEffect(() => {
    let isShown = true
    const service = new MilestonesService(store)
    /** Unreadable texts become ''. */
    const read = (text: Promise<string>) =>
      text.catch((error) => {
        store.logger.logWarning(error)
        return ''
      })
    async function load() {
      if (place === 'popup') void service.setMilestoneExecuted(milestone)
      const title = await read(service.getMilestoneTitle(milestone))
      const text = await read(service.getMilestoneText(milestone))
      if (!isShown) return
      store.logger.logEvent(EVENT_NAMES.MILESTONE_POPUP_SHOWN, {
        milestoneId: milestone.getMilestoneId(),
        text: milestone.getDefaultDataText(),
      })
      if ([title, text].includes(AppConfig.MILESTONE_UNFORMATABLE)) {
        const problem = EVENT_NAMES.MILESTONE_CANT_SHOW_POPUP_KEY_UNKNOWN
        store.logger.logError(new Error(problem), problem)
        return latestPassOver.current()
      }
      if (place === 'screen') void service.setMilestoneExecuted(milestone)
      else if (!milestone.getDataTrigger()?.length) return latestPassOver.current()
      setTexts({ title, text })
    }
    void load()
    return () => {
      isShown = false
    }
  }, [milestone, place, store])
  return texts
}
