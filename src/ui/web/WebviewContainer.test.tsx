import { render } from '@testing-library/react-native'
import { AppConfig } from '#/core/AppConfig'
import type { ScreenProps } from '#/core/routes'
import { StoreContext } from '#/core/useStore'
import { testStore } from '#/ui/testing/testStore'
import { WebviewContainer } from './WebviewContainer'

const mockShown = jest.fn()
jest.mock('./WebPage', () => ({ WebPage: ({ address }: { address: string }) => mockShown(address) }))
jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))
jest.mock('#/platform/files', () => ({}))

const site = AppConfig.PRODUCT_SITE

test.each([
  ['https://example.org/terms', 'https://example.org/terms'],
  ['HTTP://example.org', 'HTTP://example.org'],
  ['javascript:alert(1)', site],
  ['file:///etc/passwd', site],
  ['', site],
  [undefined, site],
])('a web view for %s opens %s', (href, opened) => {
  const screen = { route: { params: { href } } } as unknown as ScreenProps<'WebviewContainer'>
  render(
    <StoreContext value={testStore()}>
      <WebviewContainer {...screen} />
    </StoreContext>,
  )
  expect(mockShown).toHaveBeenLastCalledWith(opened)
})
