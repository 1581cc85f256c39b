import type { ComponentRef } from 'react'
import { useEffect, useRef, useState } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { TimeoutHelper } from '#/basics/TimeoutHelper'
import { AppConfig } from '#/core/AppConfig'
import { useStore } from '#/core/useStore'
import { CameraView, requestCamera } from '#/platform/camera'
import { openSettings } from '#/platform/links'
import { t } from '#/texts/texts'
import { ButtonFlat } from '#/ui/buttons/ButtonFlat'
import { ButtonPrimary } from '#/ui/buttons/ButtonPrimary'
import { Touchable } from '#/ui/buttons/Touchable'
import { Modal } from '#/ui/layout/Modal'
import { Ionicon } from '#/ui/pictures/Ionicon'
import { ScreenMetrics } from '#/ui/ScreenMetrics'
import { StyleConstants } from '#/ui/StyleConstants'
import { RegularText } from '#/ui/texts/RegularText'

const ATTEMPTS = 10

interface Props {
  /** Gets the photo's address. */
  onTaken: (address: string) => void
  closeView: () => void
}

/** The front camera over the whole screen. */
export function TakeProfilePicture({ onTaken, closeView }: Props) {
  const { logger } = useStore()
  const camera = useRef<ComponentRef<typeof CameraView>>(null)
  const [permission, setPermission] = useState<boolean>()
  const [isReady, setReady] = useState(false)

  useEffect(() => {
    requestCamera()
      .catch((error) => {
        logger.logWarning(error)
        return false
      })
      .then(setPermission)
  }, [logger])

  async function take() {
    setReady(false)
    // A browser's camera says that it is ready a moment before it has a picture.
    for (let attempt = 0; attempt < ATTEMPTS; attempt++) {
      try {
        const photo = await camera.current?.takePictureAsync()
        if (photo) return onTaken(photo.uri)
      } catch (error) {
        logger.logWarning(error)
      }
      await TimeoutHelper.timeout(300)
    }
    // The live picture goes on, for another try.
    setReady(true)
  }
  const leadToSettings = () => {
    // A browser has its own sign for it in the address bar.
    openSettings().catch((error) => {
      logger.logInfo(error)
      closeView()
    })
  }

  return (
    <Modal animationType="fade" onRequestClose={closeView}>
      <View style={styles.screen}>
        {permission && (
          <>
            <CameraView
              ref={camera}
              facing="front"
              flash="off"
              ratio={Platform.OS === 'android' ? '16:9' : undefined}
              onCameraReady={() => setReady(true)}
              style={StyleSheet.absoluteFill}
            />
            <Touchable
              aria-label={t('PROFILE_PICTURE__CAMERA')}
              disabled={!isReady}
              onPress={() => void take()}
              style={[styles.trigger, !isReady && styles.waiting]}
            >
              <Ionicon name="camera" style={styles.camera} />
            </Touchable>
          </>
        )}
        {permission === false && (
          <View style={styles.refusal}>
            <RegularText
              center
              text={t('ALERT_MESSAGE__NO_PERMISSION_CAMERA_MESSAGE', { forkName: AppConfig.FORK_NAME })}
              style={styles.text}
            />
            <ButtonPrimary text={t('ALERT__OK')} buttonPressed={leadToSettings} />
            <ButtonFlat text={t('GLOBAL__CANCEL')} buttonPressed={closeView} colorPrimary={COLORS.WHITE} />
          </View>
        )}
        <Touchable aria-label={t('BUTTON_BADGES__CLOSE')} onPress={closeView} style={styles.close}>
          <Ionicon name="close" style={styles.cross} />
        </Touchable>
      </View>
    </Modal>
  )
}

const { COLORS, PADDING_LARGE, PADDING_MEDIUM } = StyleConstants
const TRIGGER = 72

const styles = StyleSheet.create({
  screen: { flex: 1, justifyContent: 'center', backgroundColor: '#000' },
  trigger: {
    position: 'absolute',
    bottom: ScreenMetrics.paddingBottomHeight + ScreenMetrics.androidNavigationBarHeight + PADDING_LARGE,
    alignSelf: 'center',
    width: TRIGGER,
    height: TRIGGER,
    borderRadius: TRIGGER / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: COLORS.WHITE,
  },
  waiting: { opacity: 0.5 },
  camera: { fontSize: 36, color: COLORS.DARK_GREY_3 },
  refusal: { padding: PADDING_LARGE, alignItems: 'center', gap: PADDING_MEDIUM },
  text: { color: COLORS.WHITE },
  close: {
    position: 'absolute',
    top: ScreenMetrics.statusBarHeight + ScreenMetrics.androidStatusBarHeight + PADDING_MEDIUM,
    end: PADDING_MEDIUM,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  cross: { fontSize: 36, color: COLORS.WHITE },
})
