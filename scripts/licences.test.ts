import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { dirname, join } from 'node:path'
import { withLicences } from './licences'

const project = mkdtempSync(join(tmpdir(), 'app-licences-'))
afterAll(() => rmSync(project, { recursive: true }))

/** The part about libraries in the licences.txt of a web app that bundles the code of these packages. */
async function licencesOf(
  packages: Record<string, { license: string; code?: string; files?: Record<string, string> }>,
) {
  const modules = Object.entries(packages).map(([name, { license, code = '', files = {} }]) => {
    const folder = join(project, 'node_modules', name)
    const written = {
      ...files,
      'package.json': JSON.stringify({ name: name.replace(/.*node_modules\//, ''), license }),
    }
    for (const [file, text] of Object.entries(written)) {
      mkdirSync(dirname(join(folder, file)), { recursive: true })
      writeFileSync(join(folder, file), text)
    }
    return { path: join(folder, 'dist/index.js'), getSource: () => Buffer.from(code) }
  })
  const assets: { name: string; type: string; files: string[] }[] = []
  const { serializer } = withLicences({ serializer: { customSerializer: async () => ({ assets }) } })
  const graph = {
    dependencies: new Map(modules.map((each) => [each.path, each])),
    transformOptions: { platform: 'web' },
  }
  await serializer.customSerializer('index.ts', [], graph, {})
  expect(assets).toEqual([expect.objectContaining({ name: 'licences', type: 'txt' })])
  const [file] = assets[0].files
  const text = readFileSync(file, 'utf8')
  rmSync(dirname(file), { recursive: true })
  return text.slice(text.indexOf(`# ${Object.keys(packages)[0]}`))
}

test('licences.txt has each licence once, those of nested copies included', async () => {
  const files = { LICENSE: 'Copyright (c) Ann. Do as you like.' }
  expect(
    await licencesOf({
      first: { license: 'ISC', files },
      '@scope/second': { license: 'ISC', files },
      'first/node_modules/third': {
        license: 'BSD-2-Clause',
        files: { 'licence.md': 'Copyright Ben.', NOTICE: 'By Ben.' },
      },
    }),
  ).toBe(
    '# first (ISC), @scope/second (ISC)\n\nCopyright (c) Ann. Do as you like.\n\n\n' +
      '# third (BSD-2-Clause)\n\nBy Ben.\n\nCopyright Ben.',
  )
})

test('a package without a licence file is listed with the copyright lines of its code', async () => {
  const code = '/* Copyright 2017 Cleo */ run() // Copyright (c) Dan\n/**\n * Copyright 2017 Cleo\n */'
  expect(await licencesOf({ bare: { license: 'MIT', code } })).toMatch(
    /^# bare \(MIT\)\n\nCopyright 2017 Cleo\nCopyright \(c\) Dan\n\n/,
  )
})

test('a build fails when the text of a rarer licence is missing', async () => {
  await expect(licencesOf({ odd: { license: 'Zlib' } })).rejects.toThrow('Zlib')
})
