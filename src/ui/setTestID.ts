/** Properties that would name an element for a device test tool. None is in use, so there are none. */
export function setTestID(_name: string): { testID: string } | undefined {
  return undefined
}
