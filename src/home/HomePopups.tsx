import { useEffect, useState } from 'react'
import type { MilestoneModel } from '#/core/records/MilestoneModel'
import { useStore } from '#/core/useStore'
import { MilestonePopup } from '#/training/MilestonePopup'
import type { HomeNavigation } from './useOverview'

/** What is told over the home: a goal that was reached since the last start. */
export function HomePopups({ navigation }: { navigation: HomeNavigation }) {
  const { milestonesService, stateContainer, logger } = useStore()
  const [milestone, setMilestone] = useState<MilestoneModel>()
  useEffect(() => {
    let isShown = true
    async function check() {
      for (const course of stateContainer.getState().userCourses.userCourses)
        await milestonesService.checkAndSetReachedMilestones(course.getLanguage(), course.getTitle())
      const reached = await milestonesService.getReachedMilestoneByAction('PopupOnTicker')
      if (isShown) setMilestone(reached)
    }
    check().catch((error) => logger.logWarning(error))
    return () => {
      isShown = false
    }
  }, [milestonesService, stateContainer, logger])
  if (!milestone) return null
  return <MilestonePopup milestone={milestone} navigation={navigation} onClose={() => setMilestone(undefined)} />
}
