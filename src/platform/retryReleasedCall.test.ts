import { retryReleasedCall } from './retryReleasedCall'

test.each([
  ['Cannot use shared object that was already released', 2],
  ["Cannot convert provided JavaScriptObject to the SharedObject, because it doesn't contain valid id", 2],
  ['database or disk is full', 1],
])('a database call that fails with "%s" is made %i times', async (reason, times) => {
  const call = jest
    .fn(async () => {})
    .mockRejectedValueOnce(new Error(`Call to function has been rejected.\n→ Caused by: ${reason}`))
  await retryReleasedCall(call).catch(() => {})
  expect(call).toHaveBeenCalledTimes(times)
})
