import { PromiseHelper } from './PromiseHelper'

test('a task that takes too long is given up, or counts as failed', async () => {
  const never = new Promise<string>(() => {})
  await expect(PromiseHelper.withTimeout(never, 5)).resolves.toBeUndefined()
  await expect(PromiseHelper.rejectAfterTimeout(never, 5)).rejects.toBeUndefined()
})

test('a task that ends in time gives its own result', async () => {
  await expect(PromiseHelper.withTimeout(Promise.reject('reason'), 50)).rejects.toBe('reason')
  await expect(PromiseHelper.rejectAfterTimeout(Promise.resolve('value'), 50)).resolves.toBe('value')
})
