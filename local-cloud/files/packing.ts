import { gzipSync } from 'fflate'

/** Words and other data are stored packed in a real project, and travel so: browsers and phones unpack them themselves. */
export const isPacked = (name: string) => name.endsWith('.json')

/** The same content is packed alike on every machine. */
export const pack = (name: string, content: Uint8Array): Uint8Array =>
  isPacked(name) ? gzipSync(content, { level: 9, mtime: 0 }) : content
