import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { useStore } from '#/core/useStore'
import { uploadOwnPhoto } from '#/people/uploadOwnPhoto'
import { pickPhoto } from '#/platform/photos'
import { t } from '#/texts/texts'
import { showFailure } from '#/ui/popups/showFailure'
import { Loading } from '#/ui/progress/Loading'
import { useOnce } from '#/ui/useOnce'
import type { TakeProfilePicture } from './TakeProfilePicture'

export type PictureType = 'gallery' | 'camera'

interface Props {
  pictureType: PictureType
  /** The photo is uploaded, or there is none. */
  onClose: () => void
}

/** Takes a photo of the user, or lets them choose one, and publishes it. */
export function PictureOptionsPopup({ pictureType, onClose }: Props) {
  const store = useStore()
  const [loadingPicture, setLoadingPicture] = useState(false)
  const [Camera, setCamera] = useState<typeof TakeProfilePicture>()

  async function upload(address: string) {
    setLoadingPicture(true)
    await uploadOwnPhoto(store, address)
    onClose()
  }

  useOnce(() => {
    async function choose() {
      const photo = await pickPhoto().catch((error) => {
        store.logger.logWarning(error)
        showFailure(undefined, error)
        return 'cancelled' as const
      })
      if (photo === 'cancelled') onClose()
      else await upload(photo.address)
    }
    async function openCamera() {
      try {
        const { TakeProfilePicture } = await import('./TakeProfilePicture')
        setCamera(() => TakeProfilePicture)
      } catch (error) {
        store.logger.logWarning(error)
        showFailure('ALERT__NO_CONNECTION_MESSAGE', error)
        onClose()
      }
    }
    void (pictureType === 'gallery' ? choose() : openCamera())
  })

  if (loadingPicture)
    return (
      <View style={styles.layer}>
        <Loading loadingText={t('LOADING__UPLOAD_PICTURE')} />
      </View>
    )
  return Camera ? <Camera onTaken={(address) => void upload(address)} closeView={onClose} /> : null
}

const styles = StyleSheet.create({ layer: { position: 'absolute', inset: 0, backgroundColor: 'rgba(0,0,0,0.8)' } })
