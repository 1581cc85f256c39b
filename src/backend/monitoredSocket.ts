import { noteReceiving, noteSending } from './connectionCheck'

/**
 * Reports all that comes and goes: over a slow line, parts of a long answer show that it lives, and a long upload why
 * nothing comes.
 */
const monitored = (Socket: typeof WebSocket) =>
  class extends Socket {
    constructor(...parameters: ConstructorParameters<typeof WebSocket>) {
      super(...parameters)
      this.addEventListener('message', noteReceiving)
    }

    override send(data: string) {
      noteSending(data.length)
      super.send(data)
    }
  }

// The cloud's library tells of an answer only when it is whole. It looks for a socket of this name first. Where there is no
// socket, as in Node, it brings its own.
if (globalThis.WebSocket) Object.assign(globalThis, { MozWebSocket: monitored(globalThis.WebSocket) })
