export const isAvailable = jest.fn(() => true)
export const recognize = jest.fn(async (_localeTag?: string) => '')
export const cancel = jest.fn()
