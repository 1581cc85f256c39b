/**
 * Types for the parts of two packages that are called from TypeScript: PathKit arrives through a
 * promise once init has its wasm bytes, and delete() frees a Path, which garbage collection
 * doesn't.
 */
declare module 'pathkit-wasm/bin/pathkit.js' {
  interface Path {
    stroke(options: { width: number; join: unknown; cap: unknown }): Path
    simplify(): Path
    toSVGString(): string
    delete(): void
  }
  interface PathKit {
    FromSVGString(d: string): Path
    StrokeJoin: { ROUND: unknown }
    StrokeCap: { ROUND: unknown }
  }
  export default function init(options: { wasmBinary: Uint8Array }): Promise<PathKit>
}
declare module 'svg2ttf' {
  export default function svg2ttf(
    font: string,
    options: { ts: number; description: string; url: string; version: string },
  ): { buffer: ArrayLike<number> }
}
