declare module 'espeak-ng' {
  interface Synthesiser {
    FS: { readFile(name: string): Uint8Array }
  }
  export default function ESpeakNg(options: { arguments: string[] }): Promise<Synthesiser>
}

declare module 'upng-js' {
  const UPNG: { encode(frames: ArrayBuffer[], width: number, height: number, colours: number): ArrayBuffer }
  export default UPNG
}
