import type { NavigationProp, ParamListBase, RouteProp } from '@react-navigation/native'
import { Component } from 'react'
import type { ApplicationStore } from '#/core/ApplicationStore'

/** What a navigator gives to the component it shows. */
export interface ScreenProps {
  navigation: NavigationProp<ParamListBase>
  route: RouteProp<ParamListBase>
}

type Update<Props, State> =
  Partial<State> | null | ((state: Readonly<State>, props: Readonly<Props>) => Partial<State> | null)

/** The base of every screen and of every widget that keeps state. */
export class PromiseComponent<Props = object, State = object> extends Component<Props & Partial<ScreenProps>, State> {
  private readonly waiting = new Set<() => void>()
  private gone = false

  constructor(props: Props & Partial<ScreenProps>) {
    super(props)
    // React drops the callbacks of a component that leaves. Whoever awaits one of them must still go on.
    const leave = this.componentWillUnmount
    this.componentWillUnmount = () => {
      leave?.call(this)
      this.gone = true
      for (const goOn of this.waiting) goOn()
      this.waiting.clear()
    }
    // It also "leaves" while something below it loads with `lazy`, and comes back with its state.
    const arrive = this.componentDidMount
    this.componentDidMount = () => {
      this.gone = false
      arrive?.call(this)
    }
  }

  /** Fulfilled once the new state is applied, or the component is gone. */
  promisedSetState(update: Update<Props & Partial<ScreenProps>, State>): Promise<void> {
    if (this.gone) return Promise.resolve()
    return new Promise((resolve) => {
      this.waiting.add(resolve)
      this.setState(update as State, () => {
        this.waiting.delete(resolve)
        resolve()
      })
    })
  }

  /**
   * The parameters of this component's route over those of the navigator's last route. A covered screen so gets
   * another screen's values for what it wasn't given itself: read optional parameters from `route`.
   */
  getNavigationParams<Params extends object = object>(): Params & { store: ApplicationStore } {
    const top = this.props.navigation?.getState()?.routes.at(-1)
    return { ...top?.params, ...this.props.route?.params } as Params & { store: ApplicationStore }
  }
}
