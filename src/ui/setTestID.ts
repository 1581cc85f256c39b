/** Merged into an element's properties, it would name it for a device test tool. None is in use, so it adds nothing. */
export function setTestID(_name: string): { testID: string } | undefined {
  return undefined
}
