import { type ComponentType, useEffect, useState } from 'react'
import { type StyleProp, View, type ViewStyle } from 'react-native'
import { useReducedMotion } from '../useReducedMotion'

/** What the player takes, or a function that loads it: animations that the start doesn't show are best loaded so. */
export type AnimationSource = object | (() => Promise<{ default: object }>)

interface PlayerProps {
  source: object
  loop: boolean
}

interface Props {
  source: AnimationSource
  loop?: boolean
  /** The animation keeps its proportions within this size. */
  style?: StyleProp<ViewStyle>
}

let loadedPlayer: ComponentType<PlayerProps> | undefined

async function load(source: AnimationSource) {
  const [{ AnimationPlayer }, animation] = await Promise.all([
    import('./AnimationPlayer'),
    typeof source === 'function' ? source() : { default: source },
  ])
  loadedPlayer = AnimationPlayer
  return animation.default
}

/** A vector animation. Its player is large, so it is fetched once the screen's texts and buttons stand. */
export function Animation({ source, loop = false, style }: Props) {
  const [animation, setAnimation] = useState(loadedPlayer && typeof source !== 'function' ? source : undefined)

  useEffect(() => {
    let shown = true
    load(source).then(
      (loaded) => shown && setAnimation(loaded),
      (error) => console.warn('An animation could not be loaded.', error),
    )
    return () => {
      shown = false
    }
  }, [source])

  const Player = loadedPlayer
  const isReduced = useReducedMotion()
  return (
    <View style={[{ pointerEvents: 'none' }, style]}>
      {Player && animation && <Player source={animation} loop={loop && !isReduced} />}
    </View>
  )
}
