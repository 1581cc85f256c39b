import type { StyleProp, TextStyle } from 'react-native'
import { Icon } from './Icon'
import type { IconName } from './icons'

/** An icon's name without its "md-". */
export type IoniconName = IconName extends infer Name ? (Name extends `md-${infer Rest}` ? Rest : never) : never

interface Props {
  name: IoniconName
  style?: StyleProp<TextStyle>
}

/** Size and colour come from the style alone. */
export function Ionicon({ name, style }: Props) {
  return <Icon name={`md-${name}`} style={style} />
}
