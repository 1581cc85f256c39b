import { StoreContext } from '#/core/useStore'
import { WebviewContainer } from '#/ui/web/WebviewContainer'
import { type Group, store, webPageScreen } from './samples'

export const web = {
  webPage: () => (
    <StoreContext value={store}>
      <WebviewContainer {...webPageScreen} />
    </StoreContext>
  ),
} satisfies Group
