import type { Logger } from '#/core/Logger'
import type { UserModel } from '#/core/records/UserModel'
import { FirebaseConnector } from './FirebaseConnector'
import { connectorOperations, serviceOperations } from './operations'

type PassedOn<Operations> = { [Name in keyof Operations]: OmitThisParameter<Operations[Name]> }

/** Operations that call those of the same name on the service's connector. */
function passOn<Operations extends object>(operations: Operations) {
  const entries = Object.keys(operations).map((name) => [
    name,
    function (this: FirebaseDatabaseService, ...values: unknown[]) {
      return (this.firebaseConnector as unknown as Record<string, (...values: unknown[]) => unknown>)[name](...values)
    },
  ])
  return Object.fromEntries(entries) as PassedOn<Operations>
}

type Own = typeof serviceOperations
type Operations = Own & Omit<PassedOn<typeof connectorOperations>, keyof Own>
export interface FirebaseDatabaseService extends Operations {}

/** What the rest of the app asks of the cloud, put together in `operations.ts`. Made where it is needed. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the operations are put in below
export class FirebaseDatabaseService {
  readonly user: UserModel
  readonly logger: Logger
  readonly firebaseConnector: FirebaseConnector

  constructor(user: UserModel, logger: Logger) {
    this.user = user
    this.logger = logger
    this.firebaseConnector = new FirebaseConnector(user, logger)
  }
}

Object.assign(FirebaseDatabaseService.prototype, passOn(connectorOperations), serviceOperations)
