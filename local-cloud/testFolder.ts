import fs from 'node:fs'
import os from 'node:os'
import path from 'node:path'

const folders: string[] = []

/** A folder that is gone once the tests of the file have run. */
export function newFolder(): string {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'cloud-test-'))
  folders.push(folder)
  return folder
}

afterAll(() => {
  for (const folder of folders) fs.rmSync(folder, { recursive: true, force: true })
})
