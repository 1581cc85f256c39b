import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import {
  CameraType,
  type ImagePickerResult,
  launchCameraAsync,
  launchImageLibraryAsync,
  requestCameraPermissionsAsync,
} from 'expo-image-picker'

export interface Photo {
  address: string
  width: number
  height: number
}

function answer({ assets }: ImagePickerResult): Photo | 'cancelled' {
  const photo = assets?.[0]
  return photo ? { address: photo.uri, width: photo.width, height: photo.height } : 'cancelled'
}

/** Lets the user choose a photo. The system shows the library itself, so the app needs no permission. */
export const pickPhoto = async (): Promise<Photo | 'denied' | 'cancelled'> =>
  answer(await launchImageLibraryAsync({ mediaTypes: 'images' }))

/** Opens the front camera; asks the user when first called. */
export async function takePhoto(): Promise<Photo | 'denied' | 'cancelled'> {
  if (!(await requestCameraPermissionsAsync()).granted) return 'denied'
  return answer(await launchCameraAsync({ mediaTypes: 'images', cameraType: CameraType.front }))
}

/** Gives the address of a smaller JPEG; with one side given, the other follows. `quality` goes from 0 to 1. */
export async function resizePhoto(
  address: string,
  { width, height, quality = 0.8 }: { width?: number; height?: number; quality?: number },
): Promise<string> {
  const picture = await ImageManipulator.manipulate(address).resize({ width, height }).renderAsync()
  return (await picture.saveAsync({ format: SaveFormat.JPEG, compress: quality })).uri
}
