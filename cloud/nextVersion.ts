import { path } from '../src/backend/path'
import { archive, archiveInParts, type Files, hashesOf, newFiles } from './archives'
import { type Course, type CourseNode, changesOf, filesOfCourse, type Row, rowsOf } from './Course'
import { isSame } from './isSame'

interface NextVersion {
  number: number
  files: Files
  /** For the database, by their paths. */
  values: Record<string, unknown>
  summary: string
}

/** Adds the columns that a word has lost, as empty ones: devices merge what comes into what they have. */
const withLost = (row: Row, before: Row | undefined): Row => ({
  ...Object.fromEntries(Object.keys(before ?? {}).map((column) => [column, ''])),
  ...row,
})

/** The files as learners meet them: devices can begin with the first of several archives. */
function inOrderOf(words: readonly Row[], files: Files): Files {
  const sorted = words.toSorted((one, other) => Number(one.Package) - Number(other.Package))
  const named = sorted.flatMap(({ Picture, Soundfile, SoundfileSentence }) => [Picture, Soundfile, SoundfileSentence])
  const names = new Set([...named.map(String), ...Object.keys(files)])
  return Object.fromEntries([...names].flatMap((name) => (files[name] ? [[name, files[name]]] : [])))
}

/**
 * What tells devices of a course's changes; nothing when there are none. Those that have an earlier version get the
 * changes, new ones the whole course. `last` is the highest number that the course has had so far, `stored` what the cloud's
 * storage has: a course that has lost a file there gets all of them anew.
 */
export function nextVersion(
  course: Course,
  node: CourseNode,
  last: number,
  stored: ReadonlySet<string>,
): NextVersion | undefined {
  const { language, title, words, pictures, sounds, packages } = course
  const known = new Map(rowsOf(node).map((row) => [row.ID, row]))
  const changed = words.filter((row) => !isSame(row, known.get(row.ID)))
  const ids = new Set(words.map(({ ID }) => ID))
  const removed = rowsOf(node).filter(({ ID }) => !ids.has(ID))
  const added = { Images: newFiles(pictures, node.Files), Sounds: newFiles(sounds, node.Files) }
  const newNames = Object.keys({ ...added.Images, ...added.Sounds })
  const lost = filesOfCourse(node).filter((name) => !stored.has(name))

  // Below 1, a course is still being made: no device has it.
  const isOut = last >= 1
  const number = isOut ? Math.floor(last) + 1 : course.version || 1
  const isDivided = Object.keys(node.Versions?.current?.PackageImagesPaths ?? {}).length === packages
  const isChanged = changed.length + removed.length + newNames.length + lost.length > 0 || !isDivided
  if (!isChanged && (isOut || number === last)) return undefined

  const files: Files = {}
  const store = (name: string, content: Uint8Array) => {
    files[name] = content
    return name
  }
  const storeWords = (name: string, rows: object[]) =>
    store(`Words/${language}/${title}/${name}.json`, new TextEncoder().encode(JSON.stringify(rows)))
  const archivePath = (kind: string, name: string) => `${kind}/${language}/Packages/${title}/${title}-${name}.zip`
  const storeAll = (kind: 'Images' | 'Sounds', all: Files) => ({
    [`${kind}Path`]: store(archivePath(kind, `version-${number}`), archive(all)),
    ...(packages > 0 && {
      [`Package${kind}Paths`]: Object.fromEntries(
        archiveInParts(inOrderOf(words, all), packages).map(([part, content]) => [
          `part${part}`,
          store(archivePath(kind, `version-${number}-part-${part}`), content),
        ]),
      ),
    }),
  })

  const place = path('Words', language, title)
  const archives =
    newNames.length + lost.length > 0 || !isDivided
      ? { ...storeAll('Images', pictures), ...storeAll('Sounds', sounds) }
      : node.Versions?.current
  const values: Record<string, unknown> = {
    [`${place}/Files`]: hashesOf({ ...pictures, ...sounds }),
    [`${place}/current`]: words,
    [`${place}/Versions/current`]: { ...archives, Number: number, WordsPath: storeWords(`version-${number}`, words) },
  }
  // A word that is back is no longer listed as removed: devices that haven't heard of the removal lose nothing.
  for (const [name, rows] of Object.entries(changesOf(node))) {
    const others = rows.filter(({ ID, Deleted }) => !(Deleted && ids.has(ID)))
    if (others.length === rows.length) continue
    values[`${place}/${name}`] = others
    // Under a new name, the file counts only together with the new version.
    values[`${place}/Versions/${name}/WordsPath`] = storeWords(`${name}-since-${number}`, others)
  }
  if (isOut) {
    const name = `version${number}`
    const rows = [
      ...changed.map((row) => withLost(row, known.get(row.ID))),
      ...removed.map(({ ID, Word }) => ({ ID, Word, Deleted: true })),
    ]
    values[`${place}/${name}`] = rows
    values[`${place}/Versions/${name}`] = {
      Number: number,
      WordsPath: storeWords(`changes-${number}`, rows),
      ImagesPath: store(archivePath('Images', `changes-${number}`), archive(added.Images)),
      SoundsPath: store(archivePath('Sounds', `changes-${number}`), archive(added.Sounds)),
    }
  }
  const counts = {
    'new or changed words': changed,
    'removed words': removed,
    'pictures and sounds': newNames,
    packages: isDivided ? [] : Array(packages),
    'files that the cloud had lost': lost,
  }
  const told = Object.entries(counts).flatMap(([name, { length }]) => (length > 0 ? `${name}: ${length}` : []))
  return { number, files, values, summary: `${language} ${title}, version ${number} (${told.join(', ')})` }
}
