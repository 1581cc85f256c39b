import { localCloudAddress } from '#/platform/localCloudAddress'

const apiKey = process.env.EXPO_PUBLIC_FIREBASE_API_KEY

/**
 * The project whose keys the build was given; without keys the app talks to the cloud of the developer's machine.
 * A setting that .env leaves empty is none: the cloud's library has addresses of its own then.
 */
export const project = apiKey
  ? {
      apiKey,
      appId: process.env.EXPO_PUBLIC_FIREBASE_APP_ID || undefined,
      projectId: process.env.EXPO_PUBLIC_FIREBASE_PROJECT_ID || undefined,
      authDomain: process.env.EXPO_PUBLIC_FIREBASE_AUTH_DOMAIN || undefined,
      databaseURL: process.env.EXPO_PUBLIC_FIREBASE_DATABASE_URL || undefined,
      storageBucket: process.env.EXPO_PUBLIC_FIREBASE_STORAGE_BUCKET || undefined,
    }
  : null

export const localCloud = () => new URL(process.env.EXPO_PUBLIC_CLOUD_URL || localCloudAddress())

/** The address of the project's functions that are called by one; empty when it has none. */
export const functionsAddress = (setting: string) => (project ? setting : localCloud().origin)
