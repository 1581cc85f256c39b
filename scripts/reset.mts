import { resetCloud } from '../local-cloud/server'
import { cloudFolder } from './cloud.mts'

await resetCloud(cloudFolder)
console.log('The local cloud starts afresh with its sample data.')
