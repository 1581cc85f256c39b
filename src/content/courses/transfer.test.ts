import { isConnected, onConnectivityChange } from '#/platform/connectivity'
import { transfer } from './transfer'

jest.mock('#/platform/connectivity', () => ({ isConnected: jest.fn(), onConnectivityChange: jest.fn() }))

it('transfer starts again when a lost connection is back, and fails when the connection was never lost', async () => {
  let setConnected = (_connected: boolean) => {}
  const connect = (connected: boolean) => {
    jest.mocked(isConnected).mockResolvedValue(connected)
    setConnected(connected)
  }
  jest.mocked(onConnectivityChange).mockImplementation((listener) => {
    listener(false)
    setConnected = listener
    // Back after a moment in the tunnel.
    setTimeout(connect, 10, true)
    return () => {}
  })
  connect(true)
  const fetchContent = jest.fn(async () => 'content')
  fetchContent.mockImplementationOnce(async () => {
    connect(false)
    throw new Error('The connection was lost')
  })
  expect(await transfer(fetchContent)).toBe('content')
  expect(fetchContent).toHaveBeenCalledTimes(2)

  fetchContent.mockRejectedValue(new Error('There is no such file'))
  await expect(transfer(fetchContent)).rejects.toThrow('There is no such file')
})
