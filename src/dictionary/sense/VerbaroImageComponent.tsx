import { useEffect } from 'react'
import { ActivityIndicator, Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { addressOf, remove } from '#/platform/files'
import { useLoaded } from '#/ui/useLoaded'
import { VerbaroService } from '../VerbaroService'

const forget = (path: string) => remove(path).catch(() => {})

/** The dictionary's picture of a sense. It is on the device only while it is shown. */
export function VerbaroImageComponent({ imageId, style }: { imageId: string; style?: StyleProp<ViewStyle> }) {
  const { value: path } = useLoaded(
    async (isWanted) => {
      const fetched = await new VerbaroService().image(imageId)
      if (!isWanted()) await forget(fetched)
      return fetched
    },
    [imageId],
  )
  useEffect(() => () => void (path && forget(path)), [path])

  return (
    <View style={[style, !path && styles.waiting]}>
      {path ? (
        <Image source={{ uri: addressOf(path) }} resizeMode="contain" style={StyleSheet.absoluteFill} />
      ) : (
        <ActivityIndicator color="#ccc" />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  waiting: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#eee' },
})
