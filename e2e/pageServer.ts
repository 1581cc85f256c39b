import { startTemporaryCloud } from '../local-cloud/server'
import { startMetro } from '../scripts/metro.mts'

export interface PageServer {
  url: string
  close(): Promise<void>
}

/**
 * A development server for the pages below e2e/pages, with a cloud of its own. DEV_SERVER names one that runs already:
 * `npm test` starts one for all files.
 */
export async function startPageServer(): Promise<PageServer> {
  const { DEV_SERVER } = process.env
  if (DEV_SERVER) return { url: DEV_SERVER, close: async () => {} }
  const cloud = await startTemporaryCloud()
  const metro = await startMetro({ cloudUrl: cloud.url })
  return {
    url: metro.url,
    async close() {
      metro.close()
      await cloud.close()
    },
  }
}
