import { useNavigation } from '@react-navigation/native'
import { useEffect, useState } from 'react'
import { lockOrientation, type Orientation, onEscape } from '#/platform/device'
import { fillWindow } from '#/ui/appPlace'
import { useBackKey } from '#/ui/useBackKey'
import { useOnce } from '#/ui/useOnce'
import type { Media } from './useMedia'

function turnTo(orientation: Orientation) {
  fillWindow(orientation === 'landscape')
  // Browsers turn no page; the film fills it as it is.
  return lockOrientation(orientation).catch(() => {})
}

/** Lets a film fill the screen, which is turned for it, until its end, the back key or whatever comes over it. */
export function useFullscreen(startsFullscreen: boolean, { state, failure, isSigned, position }: Media) {
  const [isFullscreen, setIsFullscreen] = useState(startsFullscreen)
  // Until there is something to see, the header offers the way out.
  const fillsScreen = isFullscreen && (isSigned || position > 0)
  useEffect(() => {
    void turnTo(fillsScreen ? 'landscape' : 'portrait')
  }, [fillsScreen])
  useOnce(() => () => void turnTo('portrait'))
  useBackKey(fillsScreen ? () => setIsFullscreen(false) : undefined)
  useEffect(() => (fillsScreen ? onEscape(() => setIsFullscreen(false)) : undefined), [fillsScreen])
  // An invitation may lead from the film right into a match.
  const navigation = useNavigation()
  useEffect(() => navigation.addListener('blur', () => setIsFullscreen(false)), [navigation])
  useEffect(() => {
    if (state === 'ended' || failure) setIsFullscreen(false)
  }, [state, failure])
  return { isFullscreen, fillsScreen, toggleFullscreen: () => setIsFullscreen(!isFullscreen) }
}
