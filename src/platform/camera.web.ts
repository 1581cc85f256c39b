import { Camera, CameraView } from 'expo-camera'

export { CameraView }

/** Without a camera there is nothing to allow. */
export const requestCamera = async (): Promise<boolean> =>
  (await CameraView.isAvailableAsync()) && (await Camera.requestCameraPermissionsAsync()).granted
