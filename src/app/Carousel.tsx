import { type ComponentType, useEffect, useState } from 'react'
import { View } from 'react-native'
import type { PagesProps } from './TurningPages'

/** Shows the first page at once; what turns them is loaded once it stands. */
export function Carousel(props: PagesProps) {
  const [Turning, setTurning] = useState<ComponentType<PagesProps>>()

  useEffect(() => {
    import('./TurningPages').then(
      ({ TurningPages }) => setTurning(() => TurningPages),
      (error) => console.warn('The pages stay still.', error),
    )
  }, [])

  return Turning ? <Turning {...props} /> : <View style={{ flex: 1, alignSelf: 'stretch' }}>{props.pages[0]}</View>
}
