// The phone preset of Jest puts a stand-in in the place of Node's own fetch and keeps the original under this name.
// The SDK takes what it finds when it is loaded, so this comes first.
const { originalfetch } = globalThis as { originalfetch?: typeof fetch }
if (originalfetch) Object.defineProperty(globalThis, 'fetch', { value: originalfetch, writable: true })
