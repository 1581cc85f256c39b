import type { ReactNode } from 'react'
import { View } from 'react-native'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { Logger } from '#/core/Logger'
import { SponsorModel } from '#/core/records/SponsorModel'
import type { ScreenProps } from '#/core/routes'

export type Group = Record<string, () => ReactNode>

export const color = '#64d950'
export const noop = () => {}
export const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 9 9"><path fill="#8fd3f4" d="M0 0h9v9H0z"/><path fill="#57a05a" d="m0 9 3-5 2 3 2-2 2 4z"/></svg>',
)}`

export const Gap = () => <View style={{ height: 12 }} />

export const logger = { logWarning: console.warn, logEvent: noop } as unknown as Logger
/** Fetches never end. */
const pending = () => new Promise(noop)
export const store = {
  colorPrimary: color,
  logger,
  sponsor: SponsorModel.createDummySponsor(),
  user: { getFirebaseId: () => 'mara' },
  downloader: { downloadTrikot: pending, downloadFile: pending },
  subscribe: () => noop,
} as unknown as ApplicationStore
/** Nothing can be fetched. */
export const storeOffline = {
  ...store,
  downloader: { downloadTrikot: async () => Promise.reject(new Error('offline')) },
} as unknown as ApplicationStore

export const topics = { preRequisiteTopicTitle: 'Animals', topicTitle: 'Colours' }
export const webPageScreen = {
  navigation: { addListener: () => noop, getState: () => ({ routes: [] }), goBack: noop },
  route: { params: { href: `${location.origin}/status` } },
} as unknown as ScreenProps<'WebviewContainer'>
export const pendingPicture = Promise.resolve(picture)
