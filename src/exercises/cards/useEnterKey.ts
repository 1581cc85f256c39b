import { useComputerKeys } from './useComputerKeys'

const nothing = () => {}

/** Lets Enter, which has checked the answer, also press the button that comes next. */
export function useEnterKey(press: () => void, isUp = true): void {
  const take = (key: string) => {
    if (key === 'Enter') press()
    return key === 'Enter'
  }
  useComputerKeys(isUp, take, nothing)
}
