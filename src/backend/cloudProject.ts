import { localCloudAddress } from '#/platform/localCloudAddress'

const apiKey = process.env.EXPO_PUBLIC_FIREBASE_API_KEY

/** The project whose keys the build was given; without keys the app talks to the cloud of the developer's machine. */
export const project = apiKey
  ? {
      apiKey,
      appId: process.env.EXPO_PUBLIC_FIREBASE_APP_ID,
      projectId: process.env.EXPO_PUBLIC_FIREBASE_PROJECT_ID,
      authDomain: process.env.EXPO_PUBLIC_FIREBASE_AUTH_DOMAIN,
      databaseURL: process.env.EXPO_PUBLIC_FIREBASE_DATABASE_URL,
      storageBucket: process.env.EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET,
    }
  : null

export const localCloud = () => new URL(process.env.EXPO_PUBLIC_CLOUD_URL || localCloudAddress())
