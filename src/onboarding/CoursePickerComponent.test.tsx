import { act, render, screen, waitFor } from '@testing-library/react-native'
import { SponsorModel } from '#/core/records/SponsorModel'
import { makeStore, makeUser } from '#/core/testing/makeStore'
import { StoreContext } from '#/core/useStore'
import { service } from '#/storage/testing/testService'
import { CoursePickerComponent } from './CoursePickerComponent'

jest.mock('#/ui/useNoSwipe', () => ({ useNoSwipe: () => {} }))

const sponsorOf = (Title: string) =>
  SponsorModel.createFromObject({ SponsorID: 7, CoursesV2: [{ Language: 'English', Title }] }, 'en')

test('the course picker shows "Loading..." until the sponsor’s current courses arrive over a slow connection', async () => {
  let arrive = (_isComplete: boolean) => {}
  const syncCommons = () => new Promise((resolve) => (arrive = resolve))
  const { store } = makeStore({ commons: { syncCommons } })
  store.user = makeUser(1)
  Object.assign(store, { downloader: { downloadFileIfAvailable: async () => {} } })
  const own = { language: 'English', title: 'Own', category: 'beginner', available: ['en'], version: 1, items: 9 }
  await service.updateTargetLanguages([own] as never)
  store.setSponsor(sponsorOf('Sample'))
  render(
    <StoreContext value={store}>
      <CoursePickerComponent
        navigation={{} as never}
        route={{ name: 'Onboarding' } as never}
        userLanguages={[]}
        selectedTargetLanguage="English"
        goBack={() => {}}
        goOnCourse={async () => {}}
      />
    </StoreContext>,
  )
  // By then the device's own list is read.
  await act(() => new Promise<void>((resolve) => setTimeout(resolve, 200)))
  screen.getByText('Loading...')
  await act(async () => {
    store.setSponsor(sponsorOf('Own'))
    arrive(true)
  })
  await waitFor(() => screen.getByText(/Own/))
})
