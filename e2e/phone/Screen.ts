import assert from 'node:assert/strict'
import { until } from '../steps'
import type { Callback, Engine, Members } from './Engine'

interface View {
  tag: number
  name: string
  props: Members
  /** What React knows it by. */
  handle: unknown
  children: View[]
}

/** How React keeps what it has drawn. */
interface Fibre {
  return: Fibre | null
  memoizedProps: object | null
}

/** What React Navigation's stack gives to each of its cards. */
interface Card {
  index: number
  scene: { descriptor: { route: { key: string; name: string }; options: { gestureEnabled?: boolean } } }
  onCloseRoute(closed: { route: object }): void
}

const WIDTH = 411
const HEIGHT = 860
export const screenSize = { width: WIDTH, height: HEIGHT, scale: 2, fontScale: 1 }

const isHidden = ({ props }: View) =>
  props.display === 'none' ||
  props.accessibilityElementsHidden ||
  props.importantForAccessibility === 'no-hide-descendants'

function* below(views: View[]): Generator<View> {
  for (const view of views)
    if (!isHidden(view)) {
      yield view
      yield* below(view.children)
    }
}
const textOf = (view: View): string =>
  view.name === 'RCTRawText' ? `${view.props.text ?? ''}` : view.children.map(textOf).join('')

/**
 * Stands for the screen and the finger on it: it keeps the tree of views that React Native's renderer builds. Nothing is
 * drawn and nothing is laid out, so every view has the same place and size.
 */
export class Screen {
  private views: View[] = []
  private send: Callback = () => {}

  constructor(private readonly engine: Engine) {
    const later = (answer: Callback, ...values: number[]) => void setTimeout(() => engine.run(() => answer(...values)))
    // As on a phone, a view shows the app nothing of itself: a copy of it is an empty object.
    const make = (view: View) => {
      const members = Object.entries(view).map(([name, value]) => [name, { value }])
      return Object.defineProperties(engine.give({}), Object.fromEntries(members)) as View
    }
    const copy = ({ tag, name, props, handle }: View, children: View[], changes: object = {}) =>
      make({ tag, name, props: { ...props, ...changes }, handle, children: [...children] })
    engine.global.nativeFabricUIManager = {
      createNode: (tag: number, name: string, _root: number, props: object, handle: unknown) =>
        make({ tag, name, props: { ...props }, handle, children: [] }),
      cloneNode: (view: View) => copy(view, view.children),
      cloneNodeWithNewChildren: (view: View) => copy(view, []),
      cloneNodeWithNewProps: (view: View, props: object) => copy(view, view.children, props),
      cloneNodeWithNewChildrenAndProps: (view: View, props: object) => copy(view, [], props),
      createChildSet: () => [],
      appendChild: (view: View, child: View) => void view.children.push(child),
      appendChildToSet: (set: View[], child: View) => void set.push(child),
      completeRoot: (_root: number, set: View[]) => {
        this.views = set
      },
      registerEventHandler: (send: Callback) => {
        this.send = send
      },
      measure: (_view: View, answer: Callback) => later(answer, 0, 0, WIDTH, 50, 0, 100),
      measureInWindow: (_view: View, answer: Callback) => later(answer, 0, 100, WIDTH, 50),
      measureLayout: (_view: View, _other: View, _fail: Callback, answer: Callback) => later(answer, 0, 0, WIDTH, 50),
      getBoundingClientRect: () => [0, 100, WIDTH, 50],
      findShadowNodeByTag_DEPRECATED: () => null,
      ...{ setIsJSResponder() {}, dispatchCommand() {}, sendAccessibilityEvent() {}, setNativeProps() {} },
      // React only compares them with each other.
      ...{ unstable_DiscreteEventPriority: 1, unstable_ContinuousEventPriority: 2, unstable_IdleEventPriority: 3 },
      unstable_getCurrentEventPriority: () => 0,
    }
  }

  private all = () => [...below(this.views)]

  /** By what is read out or by the text itself; what was drawn last lies on top. */
  private find = (name: string) =>
    this.all().findLast(
      (view) =>
        [view.props.accessibilityLabel, view.props.placeholder].includes(name) ||
        (view.name === 'RCTText' && textOf(view) === name),
    )

  texts = () => this.all().flatMap((view) => (view.name === 'RCTText' ? textOf(view) : []))
  sees = (name: string) => this.find(name) !== undefined

  /** Whether the row with this text has a tick in its box. */
  isChecked = (name: string) =>
    this.all().some(
      (view) => (view.props.accessibilityState as Members | undefined)?.checked && textOf(view).startsWith(name),
    )

  /** Whether there is a picture whose address ends so. */
  shows = (address: string) =>
    this.all().some(({ props }) => (props.source as { uri?: string }[] | undefined)?.[0]?.uri?.endsWith(address))

  private async wait<Value>(name: string, find: () => Value | Promise<Value>) {
    try {
      return await until(find)
    } catch {
      return assert.fail(`Waited for “${name}” in vain. There is: ${this.texts().join(' | ')}`)
    }
  }
  see = (name: string) => this.wait(name, () => this.find(name))

  private tell(view: View, event: string, details: object = {}) {
    this.engine.run(() => this.send(view.handle, event, this.engine.give({ target: view.tag, ...details })))
  }

  private touch(view: View) {
    const touch = { identifier: 0, target: view.tag, pageX: 100, pageY: 120, locationX: 5, locationY: 5, force: 1 }
    const now = () => ({ ...touch, timestamp: performance.now() })
    this.tell(view, 'topTouchStart', { ...now(), touches: [now()], changedTouches: [now()] })
    this.tell(view, 'topTouchEnd', { ...now(), touches: [], changedTouches: [now()] })
  }

  /** Presses until it helps, as people do: what still slides in takes no press. */
  async press(name: string, hasHelped = () => !this.sees(name)) {
    await this.see(name)
    await this.wait(name, () => {
      const view = this.find(name)
      if (view) this.touch(view)
      return until(hasHelped, 1000).catch(() => false)
    })
  }

  /** The cards of all stacks that are drawn. */
  private cards() {
    const cards = new Map<string, Card>()
    for (const { handle } of this.all())
      for (let fibre = handle as Fibre | null; fibre; fibre = fibre.return) {
        const card = fibre.memoizedProps as Partial<Card> | null
        if (card?.scene && card.onCloseRoute) cards.set(card.scene.descriptor.route.key, card as Card)
      }
    return [...cards.values()]
  }

  /**
   * An iPhone's swipe back. False if the screen allows none. No finger can move anything here, so the stack hears at once
   * what it would hear at the end.
   */
  swipeBack(name: string) {
    const card = this.cards().findLast(({ scene }) => scene.descriptor.route.name === name)
    if (!card?.index || card.scene.descriptor.options.gestureEnabled === false) return false
    this.engine.run(() => card.onCloseRoute({ route: card.scene.descriptor.route }))
    return true
  }

  async write(name: string, text: string) {
    const field = await this.see(name)
    this.tell(field, 'topFocus')
    this.tell(field, 'topChange', { text, eventCount: 1 })
    this.tell(field, 'topEndEditing', { text })
  }
}
