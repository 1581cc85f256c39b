import { createContext, useContext, useSyncExternalStore } from 'react'
import type { ApplicationStore } from './ApplicationStore'

/** Wraps the whole app; a test hands in a store of its own. */
export const StoreContext = createContext<ApplicationStore | null>(null)

const nothing = () => null

/**
 * The application store, for its services. With a selection, the component is drawn again when what it selects has
 * changed: `useStore((store) => store.colorPrimary)`. Select the value that you draw, one in each call; a selection that
 * makes a new object or list each time never comes to rest.
 */
export function useStore(): ApplicationStore
export function useStore<Selected>(select: (store: ApplicationStore) => Selected): Selected
export function useStore(select: (store: ApplicationStore) => unknown = nothing) {
  const store = useContext(StoreContext)
  if (!store) throw new Error('There is no application store around this component')
  const selected = useSyncExternalStore(store.subscribe, () => select(store))
  return select === nothing ? store : selected
}
