// The interface kit's widgets, one group at a time, from ../kit: kit.html?buttons, with &ar for another language.
import { type ReactNode, useState } from 'react'
import { AppRegistry, ScrollView } from 'react-native'
import { StoreContext } from '#/core/useStore'
import { isRightToLeft, setCurrentLocale } from '#/texts/texts'
import { AppFrame } from '#/ui/layout/AppFrame'
import { buttons } from '../kit/buttons'
import { courses } from '../kit/courses'
import { layout } from '../kit/layout'
import { people } from '../kit/people'
import { popups } from '../kit/popups'
import { store } from '../kit/samples'
import { texts } from '../kit/texts'
import { web } from '../kit/web'

/**
 * All groups share one flat set of names; where two modules use the same name, the one spread
 * later wins.
 */
const groups: Record<string, () => ReactNode> = {
  ...texts,
  ...buttons,
  ...layout,
  ...people,
  ...popups,
  ...web,
  ...courses,
}

/**
 * The parts count by position: `?buttons&ar` shows the buttons in Arabic, and without a second
 * part the language is English.
 */
const [group = 'texts', language = 'en'] = location.search.slice(1).split('&')

function Gallery() {
  const [ready, setReady] = useState(false)
  // Returns nothing until the locale is set, so no widget is drawn with the texts of another
  // language. An unknown group then leaves the scroll view empty.
  if (!ready) {
    void setCurrentLocale(language).then(() => setReady(true))
    return null
  }
  return (
    <StoreContext value={store}>
      <AppFrame>
        <ScrollView contentContainerStyle={{ flexGrow: 1 }}>{groups[group]?.()}</ScrollView>
      </AppFrame>
    </StoreContext>
  )
}

// Passes the language along because `setCurrentLocale` first runs when the gallery renders, after
// this line.
document.documentElement.dir = isRightToLeft(language) ? 'rtl' : 'ltr'
AppRegistry.registerComponent('page', () => Gallery)
AppRegistry.runApplication('page', { rootTag: document.getElementById('root') })
