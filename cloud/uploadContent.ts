import fs from 'node:fs'
import path from 'node:path'
import { OF_PEOPLE, readContent } from '../local-cloud/content/readContent'
import { rulesFile, sampleContent } from '../local-cloud/places'
import { Rules } from '../local-cloud/rules/Rules'
import { type CourseNodes, filesOf } from './Course'
import type { Owner } from './Owner'
import { publishContent } from './publishContent'

/** Brings a folder of content into a cloud: what all learners share, and nobody can write from a device. */
export async function uploadContent(owner: Owner, report: (done: string) => void, folder = sampleContent) {
  const content = readContent(folder)
  const rules = new Rules(rulesFile)
  const ofCourses = new Set(filesOf(content.database.Words as CourseNodes | undefined))
  const files = fs
    .readdirSync(content.filesFolder, { withFileTypes: true, recursive: true })
    .filter((entry) => entry.isFile() && !entry.name.startsWith('.'))
    .map((entry) =>
      path.relative(content.filesFolder, path.join(entry.parentPath, entry.name)).split(path.sep).join('/'),
    )
    .filter((name) => !ofCourses.has(name))
  await publishContent(owner, content, {
    isShared: (part) => !rules.isWritten(part) && !OF_PEOPLE.includes(part),
    files,
    report,
  })
}
