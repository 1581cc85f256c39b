import { parseArgs } from 'node:util'
import { readContent } from './content/readContent'
import { defaultData, sampleContent } from './places'
import { resetCloud, startCloud } from './server'

async function main(): Promise<void> {
  const { values } = parseArgs({
    options: {
      port: { type: 'string', default: '8790' },
      data: { type: 'string', default: defaultData },
      app: { type: 'string' },
      reset: { type: 'boolean', default: false },
    },
  })
  if (values.reset) await resetCloud(values.data)
  const cloud = await startCloud({ port: Number(values.port), dataFolder: values.data, appFolder: values.app })
  console.log(`The cloud runs at  ${cloud.url}\n\nSample accounts`)
  for (const { email, password, note } of readContent(sampleContent).accounts) {
    console.log(`  ${email}  ${password}  (${note})`)
  }
  for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => cloud.close())
}

main().catch((error) => {
  console.error(error instanceof Error ? error.message : error)
  process.exitCode = 1
})
