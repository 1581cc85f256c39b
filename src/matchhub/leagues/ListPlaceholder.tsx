import { StyleSheet } from 'react-native'
import { useStore } from '#/core/useStore'
import { t } from '#/texts/texts'
import { Loading } from '#/ui/progress/Loading'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'

/** Shown until a list has loaded; says so when it can't be loaded. */
export function ListPlaceholder({ hasFailed }: { hasFailed: boolean }) {
  const isConnected = useStore((store) => store.isConnected)
  return isConnected && !hasFailed ? (
    <Loading loadingText={t('LOADING__LOADING_ELLIPSIS')} />
  ) : (
    <RegularText center text={t('ALERT__NO_CONNECTION_MESSAGE')} style={styles.missing} />
  )
}

const styles = StyleSheet.create({
  missing: { alignSelf: 'center', padding: StyleConstants.PADDING_LARGE },
})
