import { Inflate } from 'fflate'

export interface ZipEntry {
  name: string
  unpack(): Uint8Array
}

/** The bytes from 128 on in code page 850. Windows' Explorer and others write names in it, or in 437 with the same letters. */
const WINDOWS_SIGNS =
  'ÇüéâäàåçêëèïîìÄÅÉæÆôöòûùÿÖÜø£Ø×ƒáíóúñÑªº¿®¬½¼¡«»░▒▓│┤ÁÂÀ©╣║╗╝¢¥┐└┴┬├─┼ãÃ╚╔╩╦╠═╬¤ðÐÊËÈıÍÎÏ┘┌█▄¦Ì▀ÓßÔÒõÕµþÞÚÛÙýÝ¯´\u00ad±‗¾¶§÷¸°¨·¹³²■\u00a0'

const nameOf = (bytes: Uint8Array) => {
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    return Array.from(bytes, (byte) => WINDOWS_SIGNS[byte - 128] ?? String.fromCharCode(byte)).join('')
  }
}

const sliceSize = 0x4000

/** Stops at the size that the archive declares: a small one could fill the memory otherwise. */
function inflate(packed: Uint8Array, size: number): Uint8Array {
  // Nothing can be packed more tightly.
  if (size > packed.length * 1032) throw new Error('The archive declares an impossible size')
  const data = new Uint8Array(size)
  let length = 0
  const stream = new Inflate((piece) => {
    if (length + piece.length > size) throw new Error('The archive holds more than it declares')
    data.set(piece, length)
    length += piece.length
  })
  for (let start = 0; start < packed.length; start += sliceSize)
    stream.push(packed.subarray(start, start + sliceSize), start + sliceSize >= packed.length)
  return data.subarray(0, length)
}

/** Lists the entries of a zip archive. Throws when the archive is damaged or cut short. */
export function readZipEntries(archive: Uint8Array): ZipEntry[] {
  const view = new DataView(archive.buffer, archive.byteOffset, archive.byteLength)
  const damaged = () => new Error('The archive is damaged')

  // The directory's own record stands at the end, before a comment of at most 65,535 bytes.
  let end = archive.length - 22
  while (end >= 0 && view.getUint32(end, true) !== 0x06054b50) end--
  if (end < 0 || end < archive.length - 22 - 0xffff) throw damaged()

  const entries: ZipEntry[] = []
  let at = view.getUint32(end + 16, true)
  for (let count = view.getUint16(end + 10, true); count > 0; count--) {
    if (at + 46 > end || view.getUint32(at, true) !== 0x02014b50) throw damaged()
    const method = view.getUint16(at + 10, true)
    const packedSize = view.getUint32(at + 20, true)
    const size = view.getUint32(at + 24, true)
    const nameSize = view.getUint16(at + 28, true)
    const start = view.getUint32(at + 42, true)
    const name = nameOf(archive.subarray(at + 46, at + 46 + nameSize))
    entries.push({
      name,
      unpack() {
        if (start + 30 > end || view.getUint32(start, true) !== 0x04034b50) throw damaged()
        const dataStart = start + 30 + view.getUint16(start + 26, true) + view.getUint16(start + 28, true)
        const packed = archive.subarray(dataStart, dataStart + packedSize)
        const data = method === 0 ? packed : method === 8 ? inflate(packed, size) : undefined
        if (data?.length !== size) throw new Error(`The archive's entry "${name}" can't be unpacked`)
        return data
      },
    })
    at += 46 + nameSize + view.getUint16(at + 30, true) + view.getUint16(at + 32, true)
  }
  return entries
}
