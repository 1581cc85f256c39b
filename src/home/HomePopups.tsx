import { useEffect, useState } from 'react'
import { useSelector } from 'react-redux'
import type { EventModel } from '#/core/records/EventModel'
import type { MilestoneModel } from '#/core/records/MilestoneModel'
import { TickerActions } from '#/core/state/actions'
import type { AppState } from '#/core/state/stateContainer'
import { useStore } from '#/core/useStore'
import { TickerMessagePopup } from '#/social/feed/TickerMessagePopup'
import { MilestonePopup } from '#/training/MilestonePopup'
import { coursesLoaded } from './coursesLoaded'
import type { HomeNavigation } from './useOverview'

/** The first of the messages that came in and want to be read at once. The others are in the feed. */
function useMessage() {
  const { stateContainer } = useStore()
  const popups = useSelector((state: AppState) => state.ticker.popups)
  const [message, setMessage] = useState<EventModel>()
  useEffect(() => {
    if (popups.length === 0) return
    setMessage(popups[0])
    stateContainer.dispatch(TickerActions.clearPopups())
  }, [popups, stateContainer])
  return [message, setMessage] as const
}

/** What is told over the home: a message, and a goal that was reached since the last start. */
export function HomePopups({ navigation }: { navigation: HomeNavigation }) {
  const { milestonesService, stateContainer, logger } = useStore()
  const [milestone, setMilestone] = useState<MilestoneModel>()
  const [message, setMessage] = useMessage()
  useEffect(() => {
    let isShown = true
    async function check() {
      await coursesLoaded(stateContainer)
      // The courses may be those of the next learner, who has a home of their own.
      if (!isShown) return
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
  if (message)
    return <TickerMessagePopup event={message} navigation={navigation} onClose={() => setMessage(undefined)} />
  if (!milestone) return null
  return <MilestonePopup milestone={milestone} navigation={navigation} onClose={() => setMilestone(undefined)} />
}
