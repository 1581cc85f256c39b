import { render } from '@testing-library/react-native'
import type { ComponentProps } from 'react'
import { MatchModel } from '#/core/records/MatchModel'
import { onHardwareBack } from '#/platform/device'
import { MatchSuccess } from './MatchSuccess'

jest.mock('#/platform/device', () => ({
  ...jest.requireActual('#/platform/device'),
  onHardwareBack: jest.fn(() => () => {}),
}))
jest.mock('#/ui/layout/Header', () => ({ Header: () => null }))
jest.mock('#/ui/progress/Loading', () => ({ Loading: () => null }))

test.each([
  ['DuzuDuverOverview', true],
  // The match's own way out.
  ['', false],
])('on a match result opened from "%s", the back key goes back there: %s', (navigatedFrom, isHandled) => {
  const navigate = jest.fn()
  jest.mocked(onHardwareBack).mockClear()
  const props = { store: {}, navigation: { navigate }, match: new MatchModel(), navigatedFrom }
  render(<MatchSuccess {...(props as unknown as ComponentProps<typeof MatchSuccess>)} />)
  expect(!!jest.mocked(onHardwareBack).mock.lastCall?.[0]()).toBe(isHandled)
  expect(navigate.mock.calls).toEqual(isHandled ? [[navigatedFrom, undefined, { merge: true }]] : [])
})
