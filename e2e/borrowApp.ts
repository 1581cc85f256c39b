import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { isOfThisFolder } from '../scripts/metro.mts'

/**
 * The app of a development server that runs already, with another cloud and in any edition. It saves a build:
 * `APP_SERVER=http://localhost:8081 node --import tsx --test e2e/training.e2e.mts`
 */
export async function borrowApp(devServer: string, cloudUrl: string, edition = 'quorvo') {
  const status = await fetch(`${devServer}/status`).catch(() => {
    throw new Error(`Nothing answers at ${devServer}. Run \`npm run dev\` in another window.`)
  })
  if (!isOfThisFolder(status))
    throw new Error(`${devServer} has the app of another folder. End it, and run \`npm run dev\` here.`)
  const setting = (name: string, value: string) => `"${name}": { enumerable: true, value: "${value}" }`
  const settings = `${setting('EXPO_PUBLIC_FORK', edition)},${setting('EXPO_PUBLIC_CLOUD_URL', cloudUrl)}`
  const server = createServer(async (request, response) => {
    try {
      const answer = await fetch(devServer + request.url)
      const type = answer.headers.get('content-type') ?? ''
      const body = Buffer.from(await answer.arrayBuffer())
      response.writeHead(answer.status, { 'content-type': type, 'cache-control': 'no-store' })
      // All of the server's own: it may have read .env, and tests must never reach the services that are named there.
      const ofServer = /(?<=process\.env=Object\.defineProperties\(process\.env, \{).*(?=\}\);$)/m
      response.end(type.includes('javascript') ? body.toString().replace(ofServer, () => settings) : body)
    } catch {
      response.destroy()
    }
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  return {
    url: `http://localhost:${(server.address() as AddressInfo).port}`,
    close() {
      server.closeAllConnections()
      server.close()
    },
  }
}
