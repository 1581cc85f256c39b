import { randomUUID } from 'node:crypto'
import fs from 'node:fs'
import http from 'node:http'
import path from 'node:path'
import { type Handler, send } from './http'

const ADDRESS = '/cloud-id'
const PATIENCE = 1000

const fileIn = (folder: string) => path.join(folder, 'running.json')

/** Returns the address of the cloud that runs in this folder. One that was killed has left its note, but doesn't answer. */
export async function findRunning(folder: string): Promise<string | undefined> {
  if (!fs.existsSync(fileIn(folder))) return undefined
  const { url, id } = JSON.parse(fs.readFileSync(fileIn(folder), 'utf8'))
  return (await answerOf(url + ADDRESS)) === id ? url : undefined
}

/** Throws when a cloud runs in this folder: two would lose each other's data. */
export async function checkFolderIsFree(folder: string): Promise<void> {
  const url = await findRunning(folder)
  if (url) throw new Error(`A cloud is running in ${folder} already, at ${url}. End it first.`)
}

/** Marks the folder as taken, from `take` to `release`. The handler answers other clouds that check it. */
export function makeFolderLock(folder: string): { handler: Handler; take(url: string): void; release(): void } {
  const id = randomUUID()
  return {
    handler({ path: address, response }) {
      if (address !== ADDRESS) return false
      send(response, 200, id)
      return true
    },
    take(url) {
      fs.writeFileSync(`${fileIn(folder)}.part`, JSON.stringify({ url, id }))
      fs.renameSync(`${fileIn(folder)}.part`, fileIn(folder))
    },
    release: () => fs.rmSync(fileIn(folder), { force: true }),
  }
}

function answerOf(url: string): Promise<string | null> {
  return new Promise((resolve) => {
    const request = http.get(url, { timeout: PATIENCE }, async (response) => {
      let text = ''
      try {
        for await (const chunk of response) text += chunk
      } catch {}
      resolve(text)
    })
    request.on('timeout', () => request.destroy())
    request.on('error', () => resolve(null))
  })
}
