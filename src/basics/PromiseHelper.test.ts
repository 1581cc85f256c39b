import { PromiseHelper } from './PromiseHelper'

test('withTimeout resolves when a task takes too long, and rejectAfterTimeout rejects', async () => {
  const never = new Promise<string>(() => {})
  await expect(PromiseHelper.withTimeout(never, 5)).resolves.toBeUndefined()
  await expect(PromiseHelper.rejectAfterTimeout(never, 5)).rejects.toBeUndefined()
})

test('a task that ends in time gives its own result', async () => {
  await expect(PromiseHelper.withTimeout(Promise.reject('reason'), 50)).rejects.toBe('reason')
  await expect(PromiseHelper.rejectAfterTimeout(Promise.resolve('value'), 50)).resolves.toBe('value')
})
