import { Camera } from 'expo-camera'

/** The live picture of a camera. Load this module only for it: it is large. */
export { CameraView } from 'expo-camera'

/** Asks the user when first called. */
export const requestCamera = async (): Promise<boolean> => (await Camera.requestCameraPermissionsAsync()).granted
