// x.test.ts(x) runs as on Android, x.web.test.ts as in a browser, each with its platform's twin of an adapter.
const {
  transformIgnorePatterns: [modules, ...others],
} = require('jest-expo/android/jest-preset')

// Tests know the local cloud alone, whatever services the shell names.
for (const name of Object.keys(process.env)) if (name.startsWith('EXPO_PUBLIC_')) delete process.env[name]
// A zone whose clocks change, unlike those of most servers: some tests need that.
process.env.TZ ??= 'Europe/Berlin'

const shared = {
  transform: { '\\.mjs$': 'babel-jest' },
  transformIgnorePatterns: [modules.replace('(?!(', '(?!(@noble|espeak-ng|immer|react-redux|@?firebase|'), ...others],
  modulePathIgnorePatterns: ['<rootDir>/dist/', '<rootDir>/(art|courses)/node_modules/', '<rootDir>/.cloud/'],
}

module.exports = {
  // For tests that hang. The first run compiles the app within the tests, which takes a small or busy machine minutes.
  testTimeout: 600_000,
  projects: [
    {
      ...shared,
      displayName: 'phone',
      preset: 'jest-expo/android',
      setupFiles: ['./jest.setup.js'],
      testPathIgnorePatterns: ['/node_modules/', '\\.web\\.test\\.'],
    },
    { ...shared, displayName: 'browser', preset: 'jest-expo/web', testMatch: ['**/*.web.test.ts?(x)'] },
  ],
}
