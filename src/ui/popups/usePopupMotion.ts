import { NavigationRouteContext } from '@react-navigation/native'
import { useContext, useEffect, useRef, useState } from 'react'
import { Animated, Easing } from 'react-native'
import type { Closable } from '#/core/waitingPopups'
import { NATIVE_DRIVER } from '../nativeDriver'
import { getWindowSize } from '../windowMetrics'

const LAYER_MS = 200
const CARD_MS = 400
/** To notice a card that opens by itself. */
const NOTICE_MS = 400
/** Ms until a popup that opened by itself can have been noticed. */
export const NOTICED_AFTER = LAYER_MS + CARD_MS + NOTICE_MS

/** Side: -1 is above the screen, 1 below it. */
const entrances = {
  bounceInDown: { side: -1, fades: false, easing: Easing.out(Easing.back(1.2)) },
  fadeInUpBig: { side: 1, fades: true, easing: Easing.out(Easing.cubic) },
}
const exits = {
  fadeOutUpBig: { side: -1, fades: true },
  fadeOutDownBig: { side: 1, fades: true },
  slideOutUp: { side: -1, fades: false },
}

interface Exit {
  effect: keyof typeof exits
  /** How long the layer waits before it fades. */
  layerDelay?: number
  /** When to report that the popup has left. */
  after?: number
}

/** How a popup comes and goes: a dimmed layer fades in `layerMs`, and over it a card moves in and out. */
export function usePopupMotion(entrance: keyof typeof entrances, layerMs = LAYER_MS, opensByItself = false) {
  const { height } = getWindowSize()
  const { side, fades, easing } = entrances[entrance]
  const [layer] = useState(() => new Animated.Value(0))
  const [card] = useState(() => new Animated.Value(side))
  const [opacity] = useState(() => new Animated.Value(fades ? 0 : 1))
  const leaving = useRef(false)
  const isWaitingPopup = !!(useContext(NavigationRouteContext)?.params as Closable | undefined)?.whenClosed
  const [isNoticed, setIsNoticed] = useState(!isWaitingPopup && !opensByItself)

  useEffect(() => {
    const common = { duration: CARD_MS, delay: layerMs, useNativeDriver: NATIVE_DRIVER }
    let timer: ReturnType<typeof setTimeout> | undefined
    Animated.parallel([
      Animated.timing(layer, { toValue: 1, duration: layerMs, useNativeDriver: NATIVE_DRIVER }),
      Animated.timing(card, { toValue: 0, easing, ...common }),
      Animated.timing(opacity, { toValue: 1, ...common }),
    ]).start(({ finished }) => {
      if (finished) timer = setTimeout(setIsNoticed, NOTICE_MS, true)
    })
    return () => clearTimeout(timer)
  }, [layer, card, opacity, easing, layerMs])

  /** Only the first call counts: what is pressed while the card leaves is ignored. */
  const leave = ({ effect, layerDelay = 0, after = CARD_MS }: Exit, whenGone: () => void) => {
    if (leaving.current) return
    leaving.current = true
    const exit = exits[effect]
    const common = { duration: CARD_MS, useNativeDriver: NATIVE_DRIVER }
    Animated.parallel([
      Animated.timing(card, { toValue: exit.side, easing: Easing.in(Easing.cubic), ...common }),
      Animated.timing(opacity, { toValue: exit.fades ? 0 : 1, ...common }),
      Animated.timing(layer, { toValue: 0, duration: LAYER_MS, delay: layerDelay, useNativeDriver: NATIVE_DRIVER }),
    ]).start()
    setTimeout(whenGone, after)
  }

  return {
    leave,
    isLeaving: () => leaving.current,
    /** For `PressShield`. */
    isNoticed,
    layerStyle: { opacity: layer },
    cardStyle: { opacity, transform: [{ translateY: Animated.multiply(card, height) }] },
  }
}
