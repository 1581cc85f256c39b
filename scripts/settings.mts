import { loadProjectEnv } from '@expo/env'

/** Adds what stands in .env to the shell's settings, which win: as Expo does, but before they are read. */
export const readDotEnv = () => void loadProjectEnv('.', { mode: 'production', silent: true })

/** The Firebase project that a build talks to; nothing while it is the cloud of this machine. */
export function findProject({ EXPO_PUBLIC_FIREBASE_API_KEY: key, EXPO_PUBLIC_FIREBASE_PROJECT_ID: id } = process.env) {
  if (key && !id) throw new Error('EXPO_PUBLIC_FIREBASE_API_KEY needs EXPO_PUBLIC_FIREBASE_PROJECT_ID beside it')
  return key ? id : undefined
}

/** For tests and measurements, which must never reach a real service: neither .env nor the shell names one. */
export function localSettings(): NodeJS.ProcessEnv {
  const settings: NodeJS.ProcessEnv = { ...process.env, EXPO_NO_DOTENV: '1' }
  for (const name of Object.keys(settings))
    if (name.startsWith('EXPO_PUBLIC_') && name !== 'EXPO_PUBLIC_FORK') delete settings[name]
  return settings
}
