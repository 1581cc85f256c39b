import { accounts } from './areas/accounts'
import { presence } from './areas/presence'
import { reports } from './areas/reports'

/** What `FirebaseConnector` can do. The façade passes all of it on, but for what it does in its own way. */
export const connectorOperations = {
  ...accounts.connector,
  ...presence.connector,
  ...reports.connector,
}

/** What `FirebaseDatabaseService` does itself: it reads what it needs from the device first. */
export const serviceOperations = {
  ...presence.service,
}
