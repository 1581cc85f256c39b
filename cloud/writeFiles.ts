import type { Owner } from './Owner'

const AT_ONCE = 10

export async function writeFiles(owner: Owner, names: string[], read: (name: string) => Uint8Array): Promise<void> {
  for (let start = 0; start < names.length; start += AT_ONCE)
    await Promise.all(names.slice(start, start + AT_ONCE).map((name) => owner.writeFile(name, read(name))))
}
