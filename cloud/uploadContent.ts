import fs from 'node:fs'
import path from 'node:path'
import { OF_PEOPLE, readContent } from '../local-cloud/content/readContent'
import { rulesFile } from '../local-cloud/places'
import { Rules } from '../local-cloud/rules/Rules'
import { type CourseNodes, filesOf } from './Course'
import { findFaults } from './checkFolder'
import { type Differences, findDifferences, list } from './differences'
import { compareFiles } from './files'
import type { Owner } from './Owner'
import { publishContent } from './publishContent'

interface Options {
  /** Hears what the upload does to learners, and decides whether anything is sent. */
  approve: (differences: Differences) => Promise<boolean>
  report?: (done: string) => void
}

const MOST_FAULTS = 20

/** What devices fetch once and keep. */
const isKept = (name: string) => /^(Images|Challenges)\//.test(name) && !name.endsWith('.zip')

/** Brings a folder of content into a cloud: what all learners share, and devices can't write. */
export async function uploadContent(owner: Owner, folder: string, { approve, report }: Options) {
  const content = readContent(folder)
  const rules = new Rules(rulesFile)
  const ofCourses = new Set(filesOf(content.database.Words as CourseNodes | undefined))
  const found = fs
    .readdirSync(content.filesFolder, { withFileTypes: true, recursive: true })
    .filter((entry) => entry.isFile() && !entry.name.startsWith('.'))
    .map((entry) =>
      path.relative(content.filesFolder, path.join(entry.parentPath, entry.name)).split(path.sep).join('/'),
    )
  const places = new Map(found.map((place) => [place.normalize('NFC'), place]))
  const files = [...places.keys()].filter((name) => !ofCourses.has(name))
  const read = (name: string) => fs.readFileSync(path.join(content.filesFolder, places.get(name) ?? name))
  const { missing, changed } = await compareFiles(owner, files, read)
  await publishContent(owner, content, {
    isShared: (part) => !rules.isWritten(part) && !OF_PEOPLE.includes(part),
    files: { names: [...missing, ...changed], read },
    report,
    async check(content, published) {
      const faults = findFaults(content, new Set(files), published)
      if (faults.length > MOST_FAULTS) faults.splice(MOST_FAULTS, Infinity, `… and ${faults.length - MOST_FAULTS} more`)
      if (faults.length > 0) throw new Error(faults.join('\n'))
      const differences = findDifferences(content, published)
      differences.losses.push(
        ...list('files that devices keep as they were, until they get new names', changed.filter(isKept)),
      )
      if (!(await approve(differences))) throw new Error('Nothing was sent.')
    },
  })
}
