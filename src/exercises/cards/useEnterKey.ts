import { useComputerKeys } from './useComputerKeys'

const nothing = () => {}

/** The key that has checked an answer also presses what comes next. */
export function useEnterKey(press: () => void, isUp = true): void {
  const take = (key: string) => {
    if (key === 'Enter') press()
    return key === 'Enter'
  }
  useComputerKeys(isUp, take, nothing)
}
