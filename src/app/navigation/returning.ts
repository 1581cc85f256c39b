import type { NavigationAction, ParamListBase, Router, StackNavigationState } from '@react-navigation/native'

/**
 * Navigating to a route that the stack already holds goes back to it, instead of pushing a second copy. And nobody goes
 * back from the main app to the screens that led into it, such as the login: the back key leaves the app there.
 * Every stack of the app gets this as its `UNSTABLE_router`.
 */
export const returning = <Action extends NavigationAction>(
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
