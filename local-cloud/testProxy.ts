import net from 'node:net'

/** A proxy to the cloud whose connections a test can cut, hold and slow down. Clients connect to its `url`. */
export async function startProxy(cloudUrl: string) {
  const port = Number(new URL(cloudUrl).port)
  const sockets = new Set<net.Socket>()
  let isCut = false
  let latency = 0
  let held: (() => void)[] | undefined

  const carry = (from: net.Socket, to: net.Socket) => {
    // On a connection that has just become quicker, nothing overtakes what is on its way.
    const onItsWay: (() => void)[] = []
    const later = (step: () => void) => {
      if (held) return held.push(step)
      onItsWay.push(step)
      if (latency || onItsWay.length > 1) setTimeout(() => onItsWay.shift()?.(), latency)
      else onItsWay.shift()?.()
    }
    from.on('data', (data) => later(() => void (to.writable && to.write(data))))
    from.on('end', () => later(() => to.end()))
    from.on('error', () => to.destroy())
    from.on('close', () => sockets.delete(from))
    sockets.add(from)
  }
  const server = net.createServer((near) => {
    if (isCut) return near.destroy()
    const far = net.connect(port, '127.0.0.1')
    carry(near, far)
    carry(far, near)
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))

  return {
    url: `http://127.0.0.1:${(server.address() as net.AddressInfo).port}`,
    /** Drops all connections, and refuses new ones until `mend`. */
    cut() {
      isCut = true
      for (const socket of sockets) socket.destroy()
    },
    /** Connections stay open, but nothing comes through until `mend`. */
    die() {
      held ??= []
    },
    mend() {
      isCut = false
      const late = held ?? []
      held = undefined
      for (const step of late) step()
    },
    /** How long everything takes in each direction, in ms. */
    slowDown(ms: number) {
      latency = ms
    },
    close() {
      for (const socket of sockets) socket.destroy()
      return new Promise((resolve) => server.close(resolve))
    },
  }
}
