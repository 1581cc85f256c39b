type Press = (key: string, followsAccent: boolean) => boolean

/** Phones have no keys. */
export function useComputerKeys(_isUp: boolean, _press: Press, _release: () => void) {}
