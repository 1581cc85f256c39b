declare module 'espeak-ng' {
  interface Synthesiser {
    FS: { readFile(name: string): Uint8Array }
  }
  export default function ESpeakNg(options: { arguments: string[] }): Promise<Synthesiser>
}
