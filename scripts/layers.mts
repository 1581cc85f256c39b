// node --import tsx scripts/layers.mts
// Writes biome.layers.json, by which lint refuses imports from a higher folder. Run it after a change of the list below;
// `npm test` does, and fails when the file was out of date.
import { readdirSync, readFileSync, writeFileSync } from 'node:fs'

/** The folders of src/: each may import only from those before it. */
const layers = `
  basics platform texts core storage backend content ui people notifications accounts dictionary exercises lessons
  training match social home matchhub challenges placement profile onboarding app
`
  .trim()
  .split(/\s+/)

const folders = readdirSync('src', { withFileTypes: true }).filter((entry) => entry.isDirectory())
for (const { name } of folders) {
  if (layers.includes(name)) continue
  console.error(`src/${name} is missing in the list of scripts/layers.mts. Put it behind all folders that it imports.`)
  process.exitCode = 1
}

const exceptions = [
  '!**/*.test.*',
  '!**/testing/**',
  // Only types, for what is handed in.
  '!src/core/ApplicationServices.ts',
  // Has a stricter rule in biome.json.
  '!src/dictionary/extension/**',
]

const overrides = layers.slice(0, -1).map((layer, index) => {
  const group = layers.slice(index + 1).map((higher) => `#/${higher}/**`)
  const message = `src/${layer} is below this folder: scripts/layers.mts has the order. What it needs of a higher one is handed in through #/core/services.`
  const noRestrictedImports = { level: 'error', options: { patterns: [{ group, message }] } }
  return { includes: [`src/${layer}/**`, ...exceptions], linter: { rules: { style: { noRestrictedImports } } } }
})

const file = 'biome.layers.json'
// One line for each folder keeps differences readable.
const text = `{ "overrides": [\n${overrides.map((override) => JSON.stringify(override)).join(',\n')}\n] }\n`
if (readFileSync(file, 'utf8') !== text) {
  writeFileSync(file, text)
  console.error(`${file} was out of date and is written anew.`)
  process.exitCode = 1
}
