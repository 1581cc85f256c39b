import { StyleSheet } from 'react-native'
import { Animation } from '#/ui/pictures/Animation'
import success from '../../../assets/animations/success.json'
import { SuccessAnimation } from './SuccessAnimation'

/**
 * Celebrates each solved card, once more whenever `count` rises. A host shows it from the start: the player of
 * animations is large, and would come too late for the first success.
 */
export const CardSuccess = ({ count }: { count: number }) =>
  count ? <SuccessAnimation key={count} /> : <Animation source={success} style={styles.ready} />

const styles = StyleSheet.create({ ready: { position: 'absolute', width: 1, height: 1, opacity: 0 } })
