import {isDeepStrictEqual} from 'node:util'
import type {PhoneSetup} from './PhoneSetup'
import type {Frame} from './phoneDrawing'
import type {Bars} from './systems'

/** A view as the program describes it to a phone. */
export interface View {
  readonly tag: number
  readonly kind: string
  readonly props: {readonly [name: string]: unknown}
  readonly children: readonly View[]
  /** The toolkit's own name for the view. */
  readonly handle: unknown
}

type Props = View['props']
type Listener = (handle: unknown, event: string, details: object) => void

/** What Android calls texts, and a text within a text. */
const textKinds = new Set(['RCTText', 'RCTSelectableText', 'RCTVirtualText'])

/**
 * Keeps the views that a phone would draw, and tells the program what happens to them. Where nobody lays them out, each
 * says that it fills the screen.
 */
export class VirtualScreen {
  roots: readonly View[] = []
  /** The field that the program has put the cursor into. */
  focused: View | undefined
  /** What views were told to do. */
  readonly commands: string[] = []
  readonly #views = new Map<number, View>()
  /** Says where the views lie. */
  layOut: ((views: readonly View[]) => Promise<ReadonlyMap<number, Frame>>) | undefined
  #frames: ReadonlyMap<number, Frame> = new Map()
  /** What the views have been told of it. */
  readonly #told = new Map<number, Frame>()
  #isBusy = false
  #listener: Listener = () => {}

  readonly #fill: Frame

  constructor(
    readonly setup: PhoneSetup,
    private readonly bars: Bars,
    private readonly complain: (problem: string) => void,
  ) {
    const {width, height} = setup
    this.#fill = {x: 0, y: 0, pageX: 0, pageY: 0, width, height}
  }

  /** Takes the place of the toolkit's native half, by its names. */
  readonly uiManager = {
    unstable_DefaultEventPriority: 32,
    unstable_DiscreteEventPriority: 2,
    unstable_ContinuousEventPriority: 8,
    unstable_IdleEventPriority: 268_435_456,
    unstable_getCurrentEventPriority: () => 2,
    registerEventHandler: (listener: Listener) => {
      this.#listener = listener
    },
    createNode: (tag: number, kind: string, _root: number, props: Props | null, handle: unknown): View => ({
      tag,
      kind,
      props: {...props},
      handle,
      children: [],
    }),
    cloneNode: (view: View): View => ({...view}),
    cloneNodeWithNewChildren: (view: View, children: View[] = []): View => ({...view, children}),
    cloneNodeWithNewProps: (view: View, props: Props): View => ({...view, props: {...view.props, ...props}}),
    cloneNodeWithNewChildrenAndProps: (view: View, ...rest: [Props] | [View[], Props]): View => {
      const [children, props] = rest.length === 1 ? [[], rest[0]] : rest
      return {...view, children, props: {...view.props, ...props}}
    },
    createChildSet: (): View[] => [],
    appendChild: (parent: {children: View[]}, child: View) => {
      parent.children.push(child)
      return parent
    },
    appendChildToSet: (views: View[], child: View) => void views.push(child),
    completeRoot: (_root: number, views: View[]) => this.#show(views),
    measure: (view: View, tell: (...frame: number[]) => void) => {
      const {x, y, width, height, pageX, pageY} = this.#frameOf(view)
      setImmediate(tell, x, y, width, height, pageX, pageY)
    },
    measureInWindow: (view: View, tell: (...frame: number[]) => void) => {
      const {width, height, pageX, pageY} = this.#frameOf(view)
      setImmediate(tell, pageX, pageY, width, height)
    },
    measureLayout: (view: View, other: View, _fail: unknown, tell: (...frame: number[]) => void) => {
      const [{width, height, pageX, pageY}, around] = [this.#frameOf(view), this.#frameOf(other)]
      setImmediate(tell, pageX - around.pageX, pageY - around.pageY, width, height)
    },
    getBoundingClientRect: (view: View) => {
      const {width, height, pageX, pageY} = this.#frameOf(view)
      return [pageX, pageY, width, height]
    },
    getChildNodes: (view: View) => (this.#views.get(view.tag) ?? view).children.map(({handle}) => handle),
    getParentNode: (view: View) => this.#parentOf(view)?.handle ?? null,
    getTagName: ({kind}: View) => (kind === 'RCTText' ? 'RN:Paragraph' : `RN:${kind.replace(/^RCT/, '')}`),
    getScrollPosition: () => [0, 0],
    findShadowNodeByTag_DEPRECATED: () => null,
    setNativeProps() {},
    dispatchCommand: (view: View, command: string, given: readonly unknown[]) => {
      this.commands.push(`${command}(${given})`)
      if (command === 'focus') this.focused = view
    },
    sendAccessibilityEvent() {},
    setIsJSResponder() {},
  }

  /** The program is gone, and what it has drawn. */
  clear(): void {
    this.#show([])
    this.#told.clear()
  }

  /** What a screen reader finds, from the first to the last. */
  get visible(): readonly View[] {
    const visibleIn = (view: View): readonly View[] =>
      isHidden(view) ? [] : [view, ...view.children.flatMap(visibleIn)]
    return this.roots.flatMap(visibleIn)
  }

  /** What a screen reader calls it. */
  nameOf(view: View): string {
    const {accessibilityLabel, accessibilityLabelledBy} = view.props
    const name = accessibilityLabelledBy
      ? this.visible.find(({props}) => props.nativeID === accessibilityLabelledBy)
      : undefined
    return name ? this.nameOf(name) : String(accessibilityLabel ?? textOf(view))
  }

  /**
   * Whether the scrolling views around this one can leave so much room below. Phones bring a field in sight by
   * scrolling alone.
   */
  endsAbove(height: number, view: View): boolean {
    const area = this.#around(view).find(({kind}) => /ScrollView/.test(kind))
    if (!area) return true
    const hasRoom = ({props}: View, ...names: readonly string[]) =>
      names.some(name => Number(props[name]) >= height)
    const way = [area, ...this.#around(area)]
    return way.some((one, place) => {
      const siblings = way[place + 1]?.children ?? []
      const below = siblings.slice(siblings.findIndex(({tag}) => tag === one.tag) + 1)
      return (
        (one !== area && hasRoom(one, 'paddingBottom', 'marginBottom')) ||
        below.some(foot => [foot, ...foot.children].some(part => hasRoom(part, 'height', 'paddingBottom')))
      )
    })
  }

  /** From the nearest to the farthest. */
  #around(view: View): readonly View[] {
    const parent = this.#parentOf(view)
    return parent ? [parent, ...this.#around(parent)] : []
  }

  /** Only the drawing itself: its transparent parts stay so. */
  pictureOf(tag: number): string {
    if (this.#views.get(tag)?.children.some(({props}) => props.opacity === 0))
      this.complain('A picture is made of a drawing in which nothing can be seen')
    return 'A picture'
  }

  /** Several events of one moment reach the program together, before anything is drawn again. */
  tell({tag, handle}: View, events: {readonly [name: string]: object}): void {
    for (const [event, details] of Object.entries(events))
      this.#listener(this.#views.get(tag)?.handle ?? handle, event, {target: tag, ...details})
  }

  #parentOf({tag}: View): View | undefined {
    return [...this.#views.values()].find(({children}) => children.some(child => child.tag === tag))
  }

  #show(views: readonly View[]): void {
    this.roots = views
    this.#views.clear()
    const take = (view: View) => {
      this.#views.set(view.tag, view)
      if (wrapsInVain(view)) this.complain(`A phone does not wrap the row of "${textOf(view)}"`)
      for (const child of view.children) {
        if (child.kind === 'RCTRawText' && !textKinds.has(view.kind))
          this.complain(`"${child.props.text}" stands outside of a Text, which no phone can draw`)
        take(child)
      }
    }
    views.forEach(take)
    setImmediate(() => void this.tellFrames())
  }

  /** Without a layout, a field that is typed into lies below the visible part. */
  #frameOf = ({tag, kind}: View): Frame =>
    this.#frames.get(tag) ?? (/TextInput/.test(kind) ? {...this.#fill, pageY: this.#fill.height} : this.#fill)

  /** To each view that lies elsewhere now. */
  async tellFrames(): Promise<void> {
    if (this.layOut) {
      if (this.#isBusy) return
      this.#isBusy = true
      for (let laidOut: readonly View[] = []; laidOut !== this.roots; ) {
        laidOut = this.roots
        this.#frames = await this.layOut(laidOut)
      }
      this.#isBusy = false
    }
    for (const view of [...this.#views.values()]) {
      const frame = this.#frameOf(view)
      const told = this.#told.get(view.tag)
      if (told && isDeepStrictEqual(told, frame)) continue
      this.#told.set(view.tag, frame)
      if (view.props.onLayout) this.tell(view, {topLayout: {layout: frame}})
      if (told) continue
      // Only after this event does the program put anything on a map.
      if (view.kind === 'MLRNMapView') this.tell(view, {topDidFinishLoadingStyle: {}})
      if (view.kind === 'RNCSafeAreaProvider')
        this.tell(view, {
          topInsetsChange: {
            insets: {top: this.bars.top, bottom: this.bars.bottom, left: 0, right: 0},
            frame: this.#fill,
          },
        })
    }
  }
}

/** Phones give a single part that grows and shrinks the room that is left in its row, however little that is. */
function wrapsInVain({props, children}: View): boolean {
  if (props.flexWrap !== 'wrap' || children.length < 2) return false
  const [flexible, ...others] = children.filter(
    ({props: {flex, flexGrow, flexShrink, position}}) =>
      position !== 'absolute' && (flex || flexGrow || flexShrink),
  )
  return Boolean(flexible?.props.flexGrow && flexible.props.flexShrink && others.length === 0)
}

/** From a screen reader, with all that is in it. */
export const isHidden = ({props}: View): boolean =>
  props.display === 'none' ||
  props.accessibilityElementsHidden === true ||
  props.importantForAccessibility === 'no-hide-descendants'

export const textOf = ({kind, props, children}: View): string =>
  kind === 'RCTRawText' ? String(props.text) : children.map(textOf).join('')
