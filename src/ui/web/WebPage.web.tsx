import { AppConfig } from '#/core/AppConfig'

/** The page may run, but not take the app's place. */
const allowed = 'allow-scripts allow-same-origin allow-forms allow-popups allow-popups-to-escape-sandbox'

export function WebPage({ address }: { address: string }) {
  return <iframe title={AppConfig.FORK_NAME} src={address} sandbox={allowed} style={{ flex: 1, border: 0 }} />
}
