import { resetCloud } from '../local-cloud/server'
import { checkCloudIsFree, cloudFolder } from './cloud.mts'

await checkCloudIsFree()
await resetCloud(cloudFolder)
console.log('The local cloud starts afresh with its sample data.')
