import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { StyleConstants } from '../StyleConstants'
import { setTestID } from '../setTestID'
import { usePrimaryColor } from '../usePrimaryColor'
import { buttonStyles } from './LabelledButton'

/** Stands in the place of a primary button while its action runs. */
export function ButtonLoading({ testID = '' }: { testID?: string }) {
  const colorPrimary = usePrimaryColor()
  return (
    <View style={[buttonStyles.frame, { backgroundColor: colorPrimary }]}>
      <View
        {...setTestID(testID)}
        aria-busy
        style={[buttonStyles.face, styles.face, { backgroundColor: colorPrimary }]}
      >
        <ActivityIndicator color={StyleConstants.COLORS.WHITE} />
      </View>
    </View>
  )
}

const styles = StyleSheet.create({ face: { height: 54, opacity: 0.6 } })
