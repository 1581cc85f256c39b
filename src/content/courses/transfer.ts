import { isConnected, onConnectivityChange } from '#/platform/connectivity'

async function waitForConnection() {
  if (await isConnected()) return
  let stop = () => {}
  await new Promise<void>((resolve) => {
    stop = onConnectivityChange((connected) => connected && resolve())
  })
  stop()
}

/** A transfer that broke off because the connection has gone begins again when it is back. */
export async function transfer<Result>(fetchContent: () => Promise<Result>): Promise<Result> {
  for (;;) {
    await waitForConnection()
    try {
      return await fetchContent()
    } catch (error) {
      if (await isConnected()) throw error
    }
  }
}
