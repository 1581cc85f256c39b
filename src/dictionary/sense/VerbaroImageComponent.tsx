import { useEffect, useState } from 'react'
import { ActivityIndicator, Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { logger } from '#/core/Logger'
import { addressOf, remove } from '#/platform/files'
import { VerbaroService } from '../VerbaroService'

/** The dictionary's picture of a sense. It is on the device only while it is shown. */
export function VerbaroImageComponent({ imageId, style }: { imageId: string; style?: StyleProp<ViewStyle> }) {
  const [picturePath, setPicturePath] = useState('')
  useEffect(() => {
    const picture = new VerbaroService().image(imageId)
    picture.then(setPicturePath, (error) => logger.logInfo(error))
    return () => void picture.then(remove).catch(() => {})
  }, [imageId])

  return (
    <View style={[style, !picturePath && styles.waiting]}>
      {picturePath ? (
        <Image source={{ uri: addressOf(picturePath) }} resizeMode="contain" style={StyleSheet.absoluteFill} />
      ) : (
        <ActivityIndicator color="#ccc" />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  waiting: { alignItems: 'center', justifyContent: 'center', backgroundColor: '#eee' },
})
