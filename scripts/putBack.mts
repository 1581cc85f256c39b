// npm run putBack -- copy.json [part …]
// Restores what the database of npm run upload lacks from a backup, or from these parts of it.
import { putBack } from '../cloud/putBack'
import { findOwner } from './findOwner.mts'
import { readDotEnv } from './settings.mts'

readDotEnv()

try {
  const [file, ...parts] = process.argv.slice(2)
  if (!file) throw new Error('Which copy? npm run putBack -- ../saved/copy.json')
  await putBack(await findOwner(), file, parts, (done) => console.log(`✔ ${done}`))
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
