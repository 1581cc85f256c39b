const { createHash } = require('node:crypto')
const { readdirSync, readFileSync } = require('node:fs')
const { join } = require('node:path')

/** The files of the tables, which a cloud offers for download. */
const listTables = () =>
  readdirSync(__dirname)
    .filter((file) => /^([a-z]{2}|default)\.json$/.test(file))
    .sort()

/** Tells an app whether the tables of a cloud are those that it was built with: metro.config.js puts it into the app. */
function checksumOfTables() {
  const hash = createHash('sha256')
  for (const file of listTables()) hash.update(`${file}\n`).update(readFileSync(join(__dirname, file)))
  return hash.digest('hex').slice(0, 16)
}

module.exports = { listTables, checksumOfTables }
