// npm run upload -- folder [--confirm]
// Brings a folder of content into the Firebase project that .env names, else into the cloud that runs on this machine.
// Losses for learners have to be confirmed.
import { createInterface } from 'node:readline/promises'
import { parseArgs } from 'node:util'
import { uploadContent } from '../cloud/uploadContent'
import { findOwner } from './findOwner.mts'
import { findProject, readDotEnv } from './settings.mts'

readDotEnv()

const samples = 'local-cloud/content'

async function ask(): Promise<boolean> {
  const terminal = createInterface({ input: process.stdin, output: process.stdout })
  const answer = await terminal.question('Is all of this meant? Then type "yes": ')
  terminal.close()
  return answer.trim().toLowerCase() === 'yes'
}

try {
  const {
    values: { confirm },
    positionals: [named],
  } = parseArgs({ allowPositionals: true, options: { confirm: { type: 'boolean' } } })
  if (findProject() && !named)
    throw new Error(`Which folder? npm run upload -- ../my-content. The samples are in ${samples}.`)
  const folder = named ?? samples
  await uploadContent(await findOwner(), folder, {
    report: (done) => console.log(`✔ ${done}`),
    async approve({ news, losses }) {
      for (const line of news) console.log(line)
      if (losses.length === 0) return true
      console.log(
        `\nLook at this once more, as learners would lose by it:\n${losses.map((line) => `- ${line}`).join('\n')}\n`,
      )
      if (confirm || process.stdin.isTTY) return confirm || ask()
      console.log(`If all of it is meant: npm run upload -- ${folder} --confirm`)
      return false
    },
  })
} catch (error) {
  console.error((error as Error).message)
  process.exitCode = 1
}
