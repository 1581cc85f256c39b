import { Component } from 'react'
import type { ApplicationStore } from '#/core/ApplicationStore'
import type { ScreenProps } from '#/core/routes'
import { StoreContext } from '#/core/useStore'

type Update<Props, State> =
  Partial<State> | null | ((state: Readonly<State>, props: Readonly<Props>) => Partial<State> | null)

type ParametersOf<Props> = Props extends { route: { params?: infer Parameters } } ? NonNullable<Parameters> : object

/** The base of the screens and widgets that are classes. New ones are functions with hooks. */
export class PromiseComponent<Props = object, State = object> extends Component<Props & Partial<ScreenProps>, State> {
  static contextType = StoreContext

  private readonly waiting = new Set<() => void>()
  private gone = false

  constructor(props: Props & Partial<ScreenProps>, context?: unknown) {
    super(props, context)
    // React drops the callbacks of an unmounted component. Code that awaits one must still go on.
    const leave = this.componentWillUnmount
    this.componentWillUnmount = () => {
      leave?.call(this)
      this.gone = true
      for (const goOn of this.waiting) goOn()
      this.waiting.clear()
    }
    // React also "unmounts" a component while something below it loads with `lazy`, and mounts it again with its state.
    const arrive = this.componentDidMount
    this.componentDidMount = () => {
      this.gone = false
      arrive?.call(this)
    }
  }

  /** For services and values that stay: a class isn't rendered again when a field of the store changes. */
  protected get store(): ApplicationStore {
    return this.context as ApplicationStore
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

  /** What the screen was opened with. */
  getNavigationParams(): Partial<ParametersOf<Props>> {
    return (this.props.route?.params ?? {}) as Partial<ParametersOf<Props>>
  }
}
