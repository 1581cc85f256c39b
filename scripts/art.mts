// npm run art -- [kinds]
// Draws the app's pictures again. Their tools are a package of their own, installed when first needed.
import { spawnSync } from 'node:child_process'
import { statSync } from 'node:fs'

const time = (file: string) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0

function npm(...args: string[]) {
  const path = process.env.npm_execpath
  const [command, first] = path ? [process.execPath, [path]] : ['npm', []]
  const { status } = spawnSync(command, [...first, ...args], { cwd: 'art', stdio: 'inherit' })
  if (status !== 0) process.exit(status ?? 1)
}

if (time('art/node_modules/.package-lock.json') < time('art/package-lock.json')) npm('ci')
npm('run', '--silent', 'build', '--', ...process.argv.slice(2))
