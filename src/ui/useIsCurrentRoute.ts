import { useNavigationState, useRoute } from '@react-navigation/native'

/** Whether a route is its navigator's current one, also while a popup or another tab covers the navigator. */
export function useIsCurrentRoute(): boolean {
  const { key } = useRoute()
  return useNavigationState(({ routes, index }) => routes[index]?.key === key)
}
