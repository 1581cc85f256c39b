/** How many pixels a JPEG has, by its header; infinite for any other file. */
export function pixelsOf(photo: Uint8Array): number {
  const view = new DataView(photo.buffer, photo.byteOffset, photo.length)
  const isAt = (place: number, marker: RegExp) =>
    place + 9 <= photo.length && marker.test(view.getUint16(place).toString(16))
  let place = 2
  // These parts tell their length. Of others, it isn't sure where they end, and which size is the true one.
  while (isAt(place, /^ff(c4|db|dd|e.|fe)$/)) place += 2 + view.getUint16(place + 2)
  const hasSize = isAt(0, /^ffd8$/) && isAt(place, /^ffc[0-2]$/)
  return (hasSize && view.getUint16(place + 5) * view.getUint16(place + 7)) || Number.POSITIVE_INFINITY
}
