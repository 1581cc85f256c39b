import { constants, FORK_NAMES, FORKS } from './config/constants'
import { buildConfiguration, type Fork } from './config/editions'
import { serviceAddresses } from './config/serviceAddresses'

const fork = (process.env.EXPO_PUBLIC_FORK || FORKS.QUORVO) as Fork

const settings = {
  FORKS,
  FORK_NAMES,
  ...constants,
  ...serviceAddresses,
  ...buildConfiguration(fork),
  FORK_NAME: fork === FORKS.QUORVO ? FORK_NAMES.QUORVO : FORK_NAMES.BUSINESS,
}

/** Every setting of the app, for the edition that is being built. Nothing changes it at run time. */
export const AppConfig: Readonly<typeof settings> = settings
