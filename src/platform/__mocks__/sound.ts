export const loadSound = jest.fn(async (_source: string | number) => ({
  duration: 1000,
  play: jest.fn(async () => 'finished' as const),
  setSpeed: jest.fn(),
  stop: jest.fn(),
  release: jest.fn(),
}))
