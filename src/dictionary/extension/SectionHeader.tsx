import { StyleSheet, View } from 'react-native'
import { SectionHeader as Bar } from '../word/SectionHeader'

/** With more room below than in the app. */
export const SectionHeader = ({ title }: { title: string }) => (
  <View style={styles.room}>
    <Bar title={title} />
  </View>
)

const styles = StyleSheet.create({ room: { marginBottom: 8 } })
