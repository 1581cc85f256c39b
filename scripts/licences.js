const { createHash } = require('node:crypto')
const { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } = require('node:fs')
const { tmpdir } = require('node:os')
const { join } = require('node:path')

/** Of pictures, fonts, data and voices. They have the whole texts of the MIT License and the Apache License 2.0. */
const OWN = [
  'assets/LICENCES.md',
  'assets/fonts/LICENSE',
  'local-cloud/content/LICENCES.md',
  'local-cloud/functions/voices/NOTICE',
]
const NATIVE = 'assets/LICENCES.native.md'
/** Where CocoaPods writes the licences of its libraries, in a folder for each target. */
const PODS = 'ios/Pods/Target Support Files'
const PACKAGE = /^.*[/\\]node_modules[/\\](@[^/\\]+[/\\])?[^/\\]+/

const read = (...path) => readFileSync(join(...path), 'utf8').trim()
const inProject = (path) => join(__dirname, '..', path)

/** The copyright lines of modules, each once. Where a published one lacks its comments, a copy with types has them. */
function copyrightsOf(modules) {
  const lines = modules.flatMap(({ path, getSource }) => {
    const source = existsSync(`${path}.flow`) ? read(`${path}.flow`) : getSource().toString()
    return source.match(/Copyright (\(c\)|©|\d|The )[^*\n]*/g) ?? []
  })
  return [...new Set(lines.map((line) => line.trim()))].join('\n')
}

function textOf(folder, modules, license) {
  const files = readdirSync(folder).filter((file) => /^(licen[cs]e|notice)/i.test(file))
  if (files.length) return files.map((file) => read(folder, file)).join('\n\n')
  if (!['MIT', 'Apache-2.0'].includes(license)) throw new Error(`The licence of ${folder} is missing: ${license}`)
  return `${copyrightsOf(modules)}\n\nThe text of this licence stands above.`.trim()
}

/** The licences of libraries that the bundler doesn't see. */
function nativeTexts(platform) {
  const pods = inProject(PODS)
  const targets = platform === 'ios' && existsSync(pods) ? readdirSync(pods) : []
  const lists = targets.map((target) => join(pods, target, `${target}-acknowledgements.markdown`)).filter(existsSync)
  // An extension of the app has many of the same.
  return [read(inProject(NATIVE)), ...new Set(lists.flatMap((list) => read(list).split(/\n+(?=## )/)))]
}

/** The licences of a bundle with these modules. Libraries with the same text share it. */
function textsFor(modules, platform) {
  const packages = new Map()
  for (const module of modules) {
    const [folder] = PACKAGE.exec(module.path) ?? []
    if (folder) packages.set(folder, [...(packages.get(folder) ?? []), module])
  }
  const libraries = new Map()
  for (const [folder, shipped] of packages) {
    const { name, license } = require(join(folder, 'package.json'))
    const text = textOf(folder, shipped, license)
    libraries.set(text, (libraries.get(text) ?? new Set()).add(`${name} (${license})`))
  }
  return [
    ...OWN.map((file) => read(inProject(file))),
    ...Array.from(libraries, ([text, names]) => `# ${[...names].join(', ')}\n\n${text}`),
    ...(platform === 'web' ? [] : nativeTexts(platform)),
  ].join('\n\n\n')
}

/** Puts licences.txt beside the web app and into those of phones. No module names it, so the app's code doesn't grow. */
function withLicences(config) {
  const { customSerializer } = config.serializer
  config.serializer.customSerializer = async (entry, polyfills, graph, options) => {
    const bundle = await customSerializer(entry, polyfills, graph, options)
    // A development server takes only code.
    if (!bundle.assets) return bundle
    const { platform } = graph.transformOptions
    const text = textsFor([...polyfills, ...graph.dependencies.values()], platform)
    // Copied when all platforms are built, which one process may do at the same time.
    const folder = mkdtempSync(join(tmpdir(), 'licences-'))
    process.once('exit', () => rmSync(folder, { recursive: true, force: true }))
    const file = join(folder, 'licences.txt')
    writeFileSync(file, text)
    const hash = createHash('md5').update(text).digest('hex')
    const httpServerLocation = platform === 'web' ? '/' : '/assets'
    const asset = { name: 'licences', type: 'txt', httpServerLocation, scales: [1], files: [file] }
    bundle.assets.push({ ...asset, hash, fileHashes: [hash] })
    return bundle
  }
  return config
}

module.exports = { withLicences }
