import type {
  DrawerNavigationState,
  NavigationAction,
  ParamListBase,
  Router,
  StackNavigationState,
} from '@react-navigation/native'

/**
 * Navigating to a route that the stack already holds goes back to it, instead of pushing a second copy. And no way
 * leads back from the main app to the screens before it, such as the login: the back key leaves the app there. Every
 * stack of the app gets this as its `UNSTABLE_router`.
 */
export const stackRouter = <Action extends NavigationAction>(
  original: Router<StackNavigationState<ParamListBase>, Action>,
): Partial<Router<StackNavigationState<ParamListBase>, Action>> => ({
  getStateForAction: (state, action, options) =>
    action.type === 'GO_BACK' && state.routes[state.index].name === 'MainAppStack'
      ? null
      : original.getStateForAction(
          state,
          action.type === 'NAVIGATE' ? { ...action, payload: { ...action.payload, pop: true } } : action,
          options,
        ),
})

/**
 * The same for drawers, which keep all their screens: going back to one removes the later ones from the history, such as
 * a match that has ended.
 */
export const drawerRouter = <Action extends NavigationAction>(
  original: Router<DrawerNavigationState<ParamListBase>, Action>,
): Partial<Router<DrawerNavigationState<ParamListBase>, Action>> => ({
  getStateForAction(state, action, options) {
    const next = original.getStateForAction(state, action, options)
    if (next?.stale !== false || next.index === state.index) return next
    const { key } = next.routes[next.index]
    const visit = state.history.findIndex((entry) => entry.type === 'route' && entry.key === key)
    return visit < 0 ? next : { ...next, history: state.history.slice(0, visit + 1) }
  },
})
