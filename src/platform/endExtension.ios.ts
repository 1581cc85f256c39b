import { close } from 'expo-share-extension'

export const endExtension = (): void => close()
