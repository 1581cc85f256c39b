import { type Handler, HttpError, send } from '../http'

/**
 * A browser in which a WebSocket once failed, because the cloud was down for example, begins with long polling from
 * then on. This cloud has none: it makes the SDK forget the failure and connect anew, by WebSocket.
 */
export const longPollingHandler: Handler = ({ response, path, url }) => {
  if (path !== '/.lp') return false
  const callback = url.searchParams.get('cb') ?? ''
  if (!/^\d+$/.test(callback)) throw new HttpError(400, 'Unknown request')
  const script = `parent.localStorage.removeItem('firebase:previous_websocket_failure')
parent.pLPCommand${callback}('close')`
  send(response, 200, script, { 'Content-Type': 'text/javascript' })
  return true
}
