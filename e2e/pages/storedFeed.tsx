// The feed with as many stored messages as asked for: storedFeed.html?events=200
import { type ComponentType, useState } from 'react'
import { Button } from 'react-native'
import { Logger } from '#/core/Logger'
import { EventModel } from '#/core/records/EventModel'
import { handIn } from '#/core/services'
import { TickerActions } from '#/core/state/actions'
import { createTasks } from '#/core/state/rootTask'
import { stateContainer } from '#/core/state/stateContainer'
import { Ticker } from '#/social/feed/Ticker'
import { watchTicker } from '#/social/feed/tickerTasks'
import { LocalDatabaseService } from '#/storage/LocalDatabaseService'
import { showInApp, user } from '../kit/feedFrame'

const count = Number(new URLSearchParams(location.search).get('events') ?? 10)
const { PLACE_IN_CHALLENGE } = EventModel.EVENT_IDS

function StoredFeed(props: object) {
  const [isOpen, setIsOpen] = useState(false)
  const Screen = Ticker as ComponentType
  if (isOpen) return <Screen {...props} />
  const open = () => {
    stateContainer.dispatch(TickerActions.initTickerEventsHandler(user))
    setIsOpen(true)
  }
  return <Button title="Open" onPress={open} />
}

async function show() {
  handIn({ loadTasks: async () => createTasks([watchTicker]) })
  const database = new LocalDatabaseService(new Logger())
  const options = [{ mode: '4' }]
  for (let place = count; place > 0; place--) {
    const time = Date.now() - place * 60_000
    const event = EventModel.createFromParams('', time, PLACE_IN_CHALLENGE, [place], options, [], [], false, '')
    await database.addEvent(user, event)
  }
  // Its code is there before the feed opens.
  stateContainer.dispatch(TickerActions.removeTickerEventsHandler())
  showInApp(StoredFeed)
}
void show()
