import { WebSocket, WebSocketServer } from 'ws'
import { hashOf } from './database/Tree'
import { startTemporaryCloud } from './server'

const MESSAGES = 5000
const ROUNDS = 5

/** Resolves after `count` answers, and rejects at the first refusal. A server that only echoes refuses nothing. */
const answersOf = (socket: WebSocket, count: number) =>
  new Promise<void>((resolve, reject) => {
    let answers = 0
    socket.on('message', (data) => {
      const text = String(data)
      if (!text.startsWith('{"t":"d","d":{"r":')) return
      if (text.includes('"s":') && !text.includes('"s":"ok"')) reject(new Error(`The cloud has refused: ${text}`))
      else if (++answers === count) resolve()
    })
  })

/** Seconds until every message has its answer. The first one comes before the time runs. */
async function time(url: string, [first, ...messages]: string[]) {
  const socket = new WebSocket(url)
  await new Promise((resolve) => socket.once('open', resolve))
  const begun = answersOf(socket, 1)
  socket.send(first)
  await begun
  const start = performance.now()
  const ended = answersOf(socket, messages.length)
  for (const message of messages) socket.send(message)
  await ended
  const seconds = (performance.now() - start) / 1000
  socket.close()
  return seconds
}

const request = (r: number, a: string, b: object) => JSON.stringify({ t: 'd', d: { r, a, b } })
const median = (values: number[]) => values.sort((a, b) => a - b)[values.length >> 1]

/** Measures how many echoes of a plain WebSocket server take as long as one write or one transaction of the database. */
export async function benchCloud(): Promise<{ name: string; ratio: number; aim?: number }[]> {
  const cloud = await startTemporaryCloud()
  const echo = new WebSocketServer({ host: '127.0.0.1', port: 0 })
  echo.on('connection', (socket) => socket.on('message', (data) => socket.send(data, { binary: false })))
  await new Promise((resolve) => echo.once('listening', resolve))
  const { port } = echo.address() as { port: number }

  const signUp = `${cloud.url}/identitytoolkit.googleapis.com/v1/accounts:signUp`
  const { idToken, localId } = await (await fetch(signUp, { method: 'POST', body: '{}' })).json()
  const place = `users/${localId}`
  const signIn = request(0, 'auth', { cred: idToken })
  const numbers = Array.from({ length: MESSAGES }, (_, index) => index)
  const writes = numbers.map((n) => request(n, 'p', { p: `${place}/${n % 100}`, d: { n, text: 'x'.repeat(50) } }))
  const transactions = numbers.map((n) => request(n, 'p', { p: `${place}/count`, d: n + 1, h: hashOf(n) }))
  const times = { echo: [] as number[], write: [] as number[], transaction: [] as number[] }
  for (let round = 0; round < ROUNDS; round++) {
    cloud.database.write(`${place}/count`, 0)
    times.echo.push(await time(`ws://127.0.0.1:${port}`, [signIn, ...writes]))
    times.write.push(await time(`ws://127.0.0.1:${cloud.port}/.ws`, [signIn, ...writes]))
    times.transaction.push(await time(`ws://127.0.0.1:${cloud.port}/.ws`, [signIn, ...transactions]))
  }
  await cloud.close()
  echo.close()

  const [echoes, written, transacted] = [times.echo, times.write, times.transaction].map(
    (all) => MESSAGES / median(all),
  )
  const perSecond = (rate: number) => `${Math.round(rate / 100) * 100} a second`
  return [
    {
      name: `cloud: writes (${perSecond(written)}), to a WebSocket echo (${perSecond(echoes)})`,
      ratio: echoes / written,
      aim: 10,
    },
    { name: `cloud: transactions (${perSecond(transacted)}), to the same echo`, ratio: echoes / transacted, aim: 10 },
  ]
}
