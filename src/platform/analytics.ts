import { sha256 } from './crypto'
import { getDeviceId } from './device'

const address = process.env.EXPO_PUBLIC_ANALYTICS_URL
const cloudAddress = process.env.EXPO_PUBLIC_CLOUD_ANALYTICS_URL

const getClientId = async () => sha256(await getDeviceId())

/** Reporting never disturbs the app: what can't be sent is lost. */
async function post(url: string, makeBody: (clientId: string) => object) {
  try {
    const body = JSON.stringify(makeBody(await getClientId()))
    await fetch(url, { method: 'POST', headers: { 'content-type': 'application/json' }, body })
  } catch {}
}

interface UsageEvent {
  event_type: string
  event_properties?: object
  user_properties?: object
  time: number
}

let apiKey = ''
let events: UsageEvent[] = []

function add(event: Omit<UsageEvent, 'time'>) {
  if (apiKey === '') return
  if (events.length === 0) setTimeout(send, 1000)
  events.push({ ...event, time: Date.now() })
}

async function send() {
  const batch = events
  events = []
  await post(address as string, (device_id) => ({
    api_key: apiKey,
    events: batch.map((event) => ({ ...event, device_id })),
  }))
}

const usageAnalytics = {
  init(key: string) {
    apiKey = key
  },
  logEvent: (name: string, parameters: object) => add({ event_type: name, event_properties: parameters }),
  setUserProperties: (properties: object) => add({ event_type: '$identify', user_properties: properties }),
  getDeviceId: getClientId,
}
export type UsageAnalytics = typeof usageAnalytics

/** The service that gets events with their parameters; nothing while it has no address. */
export const getUsageAnalytics = (): UsageAnalytics | undefined => (address ? usageAnalytics : undefined)

/** Tells the cloud's own analytics that something happened. */
export async function countEvent(name: string): Promise<void> {
  if (cloudAddress) await post(cloudAddress, (client_id) => ({ client_id, events: [{ name }] }))
}
