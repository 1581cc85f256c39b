const isDevelopment = __DEV__
afterEach(() => Object.assign(globalThis, { __DEV__: isDevelopment, HermesInternal: undefined }))

test('a release build reports unhandled promise rejections', async () => {
  process.env.EXPO_PUBLIC_CRASH_REPORTS_URL = 'https://crashes.example'
  const fetch = jest.spyOn(globalThis, 'fetch').mockResolvedValue({} as Response)
  const enablePromiseRejectionTracker = jest.fn()
  Object.assign(globalThis, { __DEV__: false, HermesInternal: { enablePromiseRejectionTracker } })
  const { startCrashReports } = require('./crashReports')
  await startCrashReports()
  enablePromiseRejectionTracker.mock.calls[0][0].onUnhandled(0, new Error('lost'))
  expect(fetch).toHaveBeenCalledWith(
    'https://crashes.example',
    expect.objectContaining({ body: expect.stringContaining('lost') }),
  )
})
