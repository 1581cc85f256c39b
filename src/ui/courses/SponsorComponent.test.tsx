import { act, render, screen } from '@testing-library/react-native'
import { Image } from 'react-native'
import { SponsorModel } from '#/core/records/SponsorModel'
import { StoreContext } from '#/core/useStore'
import { Header } from '../layout/Header'
import { testStore } from '../testing/testStore'
import type { AdSpace } from './adSpaces'
import { SponsorComponent } from './SponsorComponent'

const mockFiles = new Set<string>()
const mockCloud = new Set<string>()
jest.mock('#/platform/device', () => ({ isLayoutRightToLeft: () => false }))
jest.mock('#/platform/files', () => ({
  exists: async (path: string) => mockFiles.has(path),
  addressOf: (path: string) => path,
}))
jest.mock('#/backend/FirebaseStorageService', () => ({
  FirebaseStorageService: class {
    downloadSponsorLogo = async (path: string) => void (mockCloud.has(path) && mockFiles.add(`SponsorLogos/${path}`))
  },
}))

const shownPictures = () => screen.UNSAFE_queryAllByType(Image).map(({ props }) => props.source.uri)

async function show(record: object, adSpace: AdSpace) {
  const logEvent = jest.fn()
  const sponsor = SponsorModel.createFromObject({ SponsorID: 12, Name: { default: 'Acme' }, ...record }, 'en')
  render(
    <StoreContext value={testStore({ logger: { logEvent } })}>
      <SponsorComponent sponsor={sponsor} adSpace={adSpace} />
    </StoreContext>,
  )
  await act(async () => {})
  return { pictures: shownPictures(), views: logEvent.mock.calls.map(([, parameters]) => parameters) }
}

test.each<[AdSpace, string]>([
  ['MATCH', 'ranking.png'],
  ['WEBVIEW', 'general.png'],
  ['HEADER', 'general.png'],
])('the ad space %s shows %s and counts the view', async (adSpace, picture) => {
  mockCloud.add(picture)
  const { pictures, views } = await show({ ImgPath: 'general.png', ImgPathRanking: 'ranking.png' }, adSpace)
  expect(pictures).toEqual([`SponsorLogos/${picture}`])
  expect(views).toEqual([{ AD_SPACE: adSpace, SPONSOR_ID: 12, SPONSOR_NAME: 'Acme' }])
})

test('a sponsor’s logo that can’t be shown doesn’t count as a view', async () => {
  expect(await show({ ImgPath: 'lost.png' }, 'HEADER')).toEqual({ pictures: [], views: [] })
  expect(await show({}, 'HEADER')).toEqual({ pictures: [], views: [] })
})

test('a header shows the current sponsor’s logo, and none while that is loading', async () => {
  const header = (SponsorID: number, ImgPath: string) => (
    <StoreContext value={testStore()}>
      <Header title="Courses" sponsorRight={SponsorModel.createFromObject({ SponsorID, ImgPath }, 'en')} />
    </StoreContext>
  )
  mockCloud.add('one.png').add('two.png')
  render(header(1, 'one.png'))
  await act(async () => {})
  expect(shownPictures()).toEqual(['SponsorLogos/one.png'])
  screen.rerender(header(2, 'two.png'))
  expect(shownPictures()).toEqual([])
  await act(async () => {})
  expect(shownPictures()).toEqual(['SponsorLogos/two.png'])
})
