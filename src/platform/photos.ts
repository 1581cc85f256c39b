import { ImageManipulator, SaveFormat } from 'expo-image-manipulator'
import { getPendingResultAsync, launchImageLibraryAsync } from 'expo-image-picker'
import { Platform } from 'react-native'
import { remove } from './files'

export interface Photo {
  address: string
  width: number
  height: number
}

// From iOS 27.1 on, the library's other way to a photo ends the app. With this one, iPhones offer to crop it.
const allowsEditing = Platform.OS === 'ios'

/** Lets the user choose a photo. The system shows the library itself, so the app needs no permission. */
export async function pickPhoto(): Promise<Photo | 'cancelled'> {
  const photo = (await launchImageLibraryAsync({ mediaTypes: 'images', allowsEditing })).assets?.[0]
  return photo ? { address: photo.uri, width: photo.width, height: photo.height } : 'cancelled'
}

/** Returns the photo that was chosen while Android ended the app behind the library: once, at the next start. */
export async function findLatePhoto(): Promise<string | undefined> {
  const late = await getPendingResultAsync()
  return late && 'assets' in late ? late.assets?.[0]?.uri : undefined
}

/** Returns the address of a smaller JPEG; with one side given, the other follows. `quality` goes from 0 to 1. */
export async function resizePhoto(
  address: string,
  { width, height, quality = 0.8 }: { width?: number; height?: number; quality?: number },
): Promise<string> {
  const picture = await ImageManipulator.manipulate(address).resize({ width, height }).renderAsync()
  return (await picture.saveAsync({ format: SaveFormat.JPEG, compress: quality })).uri
}

/** The camera, the library and `resizePhoto` make a file for each photo, and the device keeps them all. */
export async function deletePhotos(): Promise<void> {
  for (const folder of ['Camera', 'ImagePicker', 'ImageManipulator']) await remove(`cache:/${folder}`)
}
