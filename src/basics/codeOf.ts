/** The code by which the cloud and the device tell one failure from another. */
export const codeOf = (error: unknown): unknown => (error as { code?: unknown } | null | undefined)?.code
