/**
 * Merged into an element's properties, names it for a device test tool. None is in use, so it adds nothing;
 * the browser tests find elements as people do, by what they show.
 */
export function setTestID(_name: string): { testID: string } | undefined {
  return undefined
}
