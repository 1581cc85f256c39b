/**
 * Addresses and keys of the services that a deployment uses. They come from the environment of the build
 * (see .env.example) and have no default. What needs a missing one asks the local cloud, or is switched off.
 * The names are written out because the bundler replaces them as text.
 */
export const serviceAddresses = {
  VARIANT: {
    FIREBASE_FUNCTIONS_URL: process.env.EXPO_PUBLIC_FIREBASE_FUNCTIONS_URL ?? '',
    FIREBASE_FUNCTIONS_URL_EUROPE: process.env.EXPO_PUBLIC_FIREBASE_FUNCTIONS_URL_EUROPE ?? '',
  },
  FIREBASE_FCM_ENDPOINT_KEY: process.env.EXPO_PUBLIC_FIREBASE_FCM_ENDPOINT_KEY ?? '',
  WEBCLIENT_ID: process.env.EXPO_PUBLIC_WEBCLIENT_ID ?? '',
  HASH_KEY: process.env.EXPO_PUBLIC_HASH_KEY ?? '',
  USER_ENCRYPTION_STRING: process.env.EXPO_PUBLIC_USER_ENCRYPTION_STRING ?? '',
  REGISTRATION_LINK_PASS_PHRASE: process.env.EXPO_PUBLIC_REGISTRATION_LINK_PASS_PHRASE ?? '',
  AMPLITUDE_KEY: process.env.EXPO_PUBLIC_AMPLITUDE_KEY ?? '',
  DICTIONARY_API: process.env.EXPO_PUBLIC_DICTIONARY_API ?? '',
  DICTIONARY_API_KEY: process.env.EXPO_PUBLIC_DICTIONARY_API_KEY ?? '',
  DICTIONARY_WORDSEARCH_FUNCTION: 'api-dictionary-v1-wordsearch-new',
  DICTIONARY_SENSES_FUNCTION: 'api-dictionary-v1-sensessearch-new',
  DICTIONARY_SENSE_FUNCTION: 'api-dictionary-v1-sensesearch-new',
  DICTIONARY_IMAGES_DOWNLOAD_FUNCTION: 'api-dictionary-v1-images-new',
  DICTIONARY_AUDIO_DOWNLOAD_FUNCTION: 'api-dictionary-v1-audios-new',
}
