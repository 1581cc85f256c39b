import Constants from 'expo-constants'

/** A phone finds the cloud on the machine that serves its code. */
export const localCloudAddress = () =>
  `http://${Constants.expoConfig?.hostUri?.replace(/[:/].*/, '') || 'localhost'}:8790`
