import type { Logger } from '#/core/Logger'
import type { Password, UserModel } from '#/core/records/UserModel'
import { connectorOperations } from './operations'
import { signOuts } from './signOuts'

type Operations = typeof connectorOperations
export interface FirebaseConnector extends Operations {}

/** Every operation on the cloud's database and accounts, put together in `operations.ts`. Made per use. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: the operations are put in below
export class FirebaseConnector {
  readonly logger: Logger
  /** Copies, so that a connector stays with the user it was made for. */
  readonly firebaseId: string
  mail: string
  password: Password
  /** The count when the connector was made: after another sign-out, it doesn't sign its user in again. */
  readonly signOutsBefore = signOuts.count

  constructor(user: UserModel, logger: Logger) {
    this.logger = logger
    this.firebaseId = user.getFirebaseId()
    this.mail = user.getMail()
    this.password = user.getPassword()
  }
}

Object.assign(FirebaseConnector.prototype, connectorOperations)
