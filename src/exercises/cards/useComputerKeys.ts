/** Phones have no keys. */
export function useComputerKeys(_isUp: boolean, _press: (key: string) => boolean, _release: () => void) {}
