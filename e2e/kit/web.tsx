import { WebviewContainer } from '#/ui/web/WebviewContainer'
import { type Group, webPageScreen } from './samples'

export const web = { webPage: () => <WebviewContainer {...webPageScreen} /> } satisfies Group
