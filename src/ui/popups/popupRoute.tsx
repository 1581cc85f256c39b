import { CommonActions } from '@react-navigation/native'
import { type ComponentType, useMemo } from 'react'
import type { ScreenProps } from '#/core/routes'
import type { Closable } from '#/core/waitingPopups'
import { useBackKey } from '../useBackKey'
import { useIsCurrentRoute } from '../useIsCurrentRoute'
import { useOpening } from '../useOpening'
import { NOTICED_AFTER } from './usePopupMotion'

interface CardProps {
  closePopUp: () => void
}

/**
 * Goes back from this very route. By the time a popup has left, its route may be gone or covered, or already show the
 * next popup, and a plain "back" would take away what the user sees now.
 */
export function goBackFrom({ navigation, route }: ScreenProps) {
  const { key, type, routes, index } = navigation.getState()
  const current = type === 'stack' ? routes.find((other) => other.key === route.key) : routes[index]
  if (current?.key === route.key && current.params === route.params)
    navigation.dispatch({ ...CommonActions.goBack(), source: route.key, target: key })
}

/**
 * Returns a function that closes the popup's route. The back key does the same at once, without an animation; but a
 * popup that needs an answer isn't left without one, unless it is `cancelable`.
 */
export function useClosing(screen: ScreenProps, cancelable = true): () => void {
  const { whenClosed } = (screen.route.params ?? {}) as Closable
  const close = () => {
    whenClosed?.()
    goBackFrom(screen)
  }
  const opening = useOpening(screen.route.params)
  const openedAt = useMemo(() => [opening, performance.now()], [opening])[1]
  // As `PressShield` does for presses: until it can have been noticed, the back key was meant for the screen below.
  const isNoticed = () => performance.now() - openedAt > NOTICED_AFTER
  useBackKey(() => (!whenClosed || (cancelable && isNoticed())) && close())
  return close
}

/** The screen of a popup route: the card with the route's parameters, which win over what the screen adds. */
export function popupRoute<Props extends CardProps>(
  Card: ComponentType<Props>,
  adjust: (parameters: Partial<Props> & { closeOnX?: unknown }, goBack: () => void) => Partial<Props> = (same) => same,
) {
  return function PopupRoute({ navigation, route }: ScreenProps) {
    const parameters = (route.params ?? {}) as Partial<Props> & { cancelable?: boolean }
    const goBack = useClosing({ navigation, route }, parameters.cancelable)

    // Where popups are screens of a drawer, they stay mounted: each opening gets a card of its own.
    const isCurrent = useIsCurrentRoute()
    const opening = useOpening(route.params)
    if (!isCurrent && navigation.getState().type === 'drawer') return null

    const props = { closePopUp: goBack, ...adjust(parameters, goBack) } as Props
    return <Card key={opening} {...props} />
  }
}
