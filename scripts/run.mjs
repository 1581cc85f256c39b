// Runs scripts/<name>.mts. Plain JavaScript, because on a fresh clone nothing is installed yet when this begins. Node 12,
// which older Linuxes bring along, has to get as far as the sentence about it: it can't read "?." and "??".
import { spawnSync } from 'node:child_process'
import { existsSync, statSync } from 'node:fs'
import { fileURLToPath } from 'node:url'

const { node } = process.versions
const isFrom = (version) => node.localeCompare(version, 'en', { numeric: true }) >= 0
// What React Native asks for. "engines" in package.json says the same.
const isEnough = isFrom('24.3') || (/^22/.test(node) && isFrom('22.13')) || (/^20/.test(node) && isFrom('20.19.4'))
if (!isEnough) {
  console.error(`This project needs Node 24.3 or newer, 22 from 22.13 on, or 20 from 20.19.4 on; this is ${node}.`)
  process.exit(1)
}

process.chdir(fileURLToPath(new URL('..', import.meta.url)))
const time = (file) => (existsSync(file) ? statSync(file).mtimeMs : 0)

// npm writes node_modules/.package-lock.json last, so an install that broke off is repaired here too.
if (time('node_modules/.package-lock.json') < time('package-lock.json')) {
  console.log('Installing packages (once, about a minute) …')
  const npm = process.env.npm_execpath
  const install = ['ci', '--loglevel=error']
  const [command, args] = npm ? [process.execPath, [npm, ...install]] : ['npm', install]
  if (spawnSync(command, args, { stdio: ['ignore', 'ignore', 'inherit'] }).status !== 0) process.exit(1)
}

const [name, ...args] = process.argv.slice(2)
const { status, signal } = spawnSync(process.execPath, ['--import', 'tsx', `scripts/${name}.mts`, ...args], {
  stdio: 'inherit',
})
process.exit(status === null ? (signal === 'SIGINT' ? 130 : 1) : status)
