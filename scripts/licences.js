const { createHash } = require('node:crypto')
const { readdirSync, readFileSync, writeFileSync } = require('node:fs')
const { tmpdir } = require('node:os')
const { join } = require('node:path')

/** Of pictures, fonts, data and voices. */
const OWN = [
  'assets/LICENCES.md',
  'assets/fonts/LICENSE',
  'local-cloud/content/LICENCES.md',
  'local-cloud/functions/voices/NOTICE',
]
const PACKAGE = /^.*[/\\]node_modules[/\\](@[^/\\]+[/\\])?[^/\\]+/

const read = (...path) => readFileSync(join(...path), 'utf8').trim()

/** The licences of a bundle with these modules. Libraries with the same text share it. */
function textsFor(modules) {
  const libraries = new Map()
  for (const folder of new Set(modules.flatMap(({ path }) => PACKAGE.exec(path)?.[0] ?? []))) {
    const { name, license } = require(join(folder, 'package.json'))
    const files = readdirSync(folder).filter((file) => /^(licen[cs]e|notice)/i.test(file))
    const text =
      files.map((file) => read(folder, file)).join('\n\n') || 'Other libraries have the texts of these licences.'
    libraries.set(text, [...(libraries.get(text) ?? []), `${name} (${license})`])
  }
  const own = OWN.map((file) => read(__dirname, '..', file))
  return [...own, ...Array.from(libraries, ([text, names]) => `# ${names.join(', ')}\n\n${text}`)].join('\n\n\n')
}

/** Puts licences.txt beside the web app and into those of phones. No module names it, so the app's code doesn't grow. */
function withLicences(config) {
  const { customSerializer } = config.serializer
  config.serializer.customSerializer = async (entry, polyfills, graph, options) => {
    const bundle = await customSerializer(entry, polyfills, graph, options)
    // A development server takes only code.
    if (!bundle.assets) return bundle
    const text = textsFor([...polyfills, ...graph.dependencies.values()])
    const file = join(tmpdir(), `licences-${process.pid}.txt`)
    writeFileSync(file, text)
    const hash = createHash('md5').update(text).digest('hex')
    const httpServerLocation = graph.transformOptions.platform === 'web' ? '/' : '/assets'
    const asset = { name: 'licences', type: 'txt', httpServerLocation, scales: [1], files: [file] }
    bundle.assets.push({ ...asset, hash, fileHashes: [hash] })
    return bundle
  }
  return config
}

module.exports = { withLicences }
