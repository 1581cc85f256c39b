declare module 'react-dom' {
  /** Draws what `change` changes before it returns. */
  export function flushSync(change: () => void): void
}
