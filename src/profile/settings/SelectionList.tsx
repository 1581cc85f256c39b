import { useEffect, useState } from 'react'
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native'
import type { ScreenProps } from '#/core/routes'
import { useStore } from '#/core/useStore'
import { Header } from '#/ui/layout/Header'
import { Icon } from '#/ui/pictures/Icon'
import { goBackFrom } from '#/ui/popups/popupRoute'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { PressRow } from './rows'

/** One value out of a short list of texts. A choice is stored at once. */
export function SelectionList({ navigation, route }: ScreenProps<'SelectionList'>) {
  const { sponsor, logger, colorPrimary } = useStore()
  const { title, options, getCurrent, setNew } = route.params
  const [selected, setSelected] = useState('')
  const [busy, setBusy] = useState(true)

  useEffect(() => {
    getCurrent()
      .then(setSelected, (error) => logger.logWarning(error))
      .finally(() => setBusy(false))
  }, [getCurrent, logger])

  async function choose(option: string) {
    const before = selected
    setBusy(true)
    setSelected(option)
    try {
      await setNew(option)
    } catch (error) {
      logger.logWarning(error)
      setSelected((current) => (current === option ? before : current))
    }
    setBusy(false)
  }

  const mark = busy ? (
    <ActivityIndicator color={colorPrimary} />
  ) : (
    <Icon name="md-checkmark" size={24} color={colorPrimary} />
  )
  return (
    <View style={styles.screen}>
      <Header title={title} sponsorLeft={sponsor} onClose={() => goBackFrom({ navigation, route })} />
      <ScrollView contentContainerStyle={styles.content}>
        {options.map((option) => (
          <PressRow
            key={option}
            label={option}
            selected={option === selected}
            end={option === selected && mark}
            onPress={() => void choose(option)}
          />
        ))}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: StyleConstants.COLORS.LIGHT_GREY_1 },
  content: { paddingBottom: 2 * ScreenMetrics.paddingBottomHeight },
})
