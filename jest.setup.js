require('react-native-gesture-handler/jestSetup')
jest.mock('react-native-worklets', () => require('react-native-worklets/src/mock'))
jest.mock('@react-native-community/netinfo', () => require('@react-native-community/netinfo/jest/netinfo-mock'))
jest.mock('expo-sqlite/kv-store', () => {
  const entries = new Map()
  const store = {
    getItem: async (key) => entries.get(key) ?? null,
    setItem: async (key, value) => void entries.set(key, value),
    removeItem: async (key) => void entries.delete(key),
    multiRemove: async (keys) => {
      for (const key of keys) entries.delete(key)
    },
    getAllKeys: async () => [...entries.keys()],
    clear: async () => entries.clear(),
  }
  return { __esModule: true, default: store, AsyncStorage: store, Storage: store }
})
// Adapters of native modules that Jest hasn't: what src/platform/__mocks__ holds works in memory.
jest.mock('./src/platform/credentials')
jest.mock('./src/platform/files')
jest.mock('./src/platform/notifications')
jest.mock('./src/platform/photos')
jest.mock('./src/platform/recording')
jest.mock('./src/platform/sharedStore')
jest.mock('./src/platform/signIn')
jest.mock('./src/platform/sound')
jest.mock('./src/platform/speech')
jest.mock('./src/platform/zip')
jest.mock('./src/backend/connectionCheck')
jest.mock('react-native-volume-manager', () => ({ VolumeManager: { getVolume: async () => ({ volume: 1 }) } }))
jest.mock('expo-application', () => ({ getAndroidId: () => 'test-device', getInstallReferrerAsync: async () => '' }))
