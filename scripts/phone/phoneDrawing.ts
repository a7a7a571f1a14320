/*
 * Lays out a tree of views with Yoga and turns it into HTML elements that a browser can picture.
 * `preparePhoneDrawing` is sent into a page as text, so it can use only its argument and what it
 * declares itself; the imports here are types. `layOut` builds nodes for the views that Yoga has
 * to place, lets it measure texts through real elements in the page, and reads the frames back.
 * `draw` lays out anew and then makes elements from the same nodes, while `hiddenHeight` only
 * reads the last layout. They share `nodes`, which belongs to the views of the latest call.
 */
import type * as YogaModule from 'yoga-layout'
import type {Bars} from './systems'
import type {View} from './VirtualScreen'

type Yoga = typeof YogaModule
type Node = ReturnType<Yoga['default']['Node']['create']>
type Props = View['props']

/** Where a view lies within its parent, and on the screen. */
export interface Frame {
  readonly x: number
  readonly y: number
  readonly width: number
  readonly height: number
  readonly pageX: number
  readonly pageY: number
}

export interface PhoneDrawing {
  layOut(views: readonly View[]): readonly (readonly [tag: number, frame: Frame])[]
  draw(views: readonly View[]): void
  /** How much of the longest page has to be scrolled to. */
  hiddenHeight(): number
}

interface Equipment {
  /** The address of the layout engine. */
  readonly engine: string
  /** Their files by their names. */
  readonly fonts: {readonly [name: string]: string}
  /** How many times as large as usual the phone's owner has set all text. */
  readonly textScale: number
  /** How far the phone's own bars reach over the program. */
  readonly bars: Bars
}

/**
 * Runs in a page, and makes a `phoneDrawing` there. It lays views out with the phones' own engine and draws them as
 * phones would. Pictures are grey.
 */
export async function preparePhoneDrawing({engine, fonts, textScale, bars}: Equipment): Promise<void> {
  const yoga: Yoga = await import(engine)
  // Fonts must be there before anything is measured, or the widths of a substitute would decide
  // where lines break.
  for (const [name, file] of Object.entries(fonts))
    document.fonts.add(await new FontFace(name, `url(${file})`).load())
  document.body.style.margin = '0'
  const {Node} = yoga.default
  const {Edge, Gutter} = yoga
  // Rounded to whole points, a text could get less room than it was measured with.
  const pixels = 3
  const config = yoga.default.Config.create()
  config.setPointScaleFactor(pixels)
  // Rounds up to thirds of a point, so that rounding takes no room from a text: 41.2 becomes 124 /
  // 3, about 41.33.
  const upToPixel = (length: number) => Math.ceil(length * pixels) / pixels

  // A number holds alpha, red, green and blue, eight bits each. Thus -65536, which is 0xFFFF0000
  // in 32 bits, becomes `rgb(255 0 0 / 1)`. Anything else than a number or a string gives
  // undefined, and no colour is set.
  const colorOf = (value: unknown): string | undefined => {
    if (typeof value === 'string') return value
    if (typeof value !== 'number') return undefined
    const [red, green, blue] = [16, 8, 0].map(shift => (value >> shift) & 255)
    return `rgb(${red} ${green} ${blue} / ${((value >>> 24) & 255) / 255})`
  }

  const edges = {
    '': Edge.All,
    Top: Edge.Top,
    Bottom: Edge.Bottom,
    Left: Edge.Left,
    Right: Edge.Right,
    Start: Edge.Start,
    End: Edge.End,
    Horizontal: Edge.Horizontal,
    Vertical: Edge.Vertical,
  }
  const inCapitals = (value: unknown) => String(value).replaceAll('-', '_').toUpperCase()
  // The engine's constants have flat names: `space-between` for JUSTIFY is read from
  // `JUSTIFY_SPACE_BETWEEN`.
  const choose = (
    kind: 'FLEX_DIRECTION' | 'ALIGN' | 'JUSTIFY' | 'WRAP' | 'POSITION_TYPE' | 'OVERFLOW' | 'DISPLAY',
    value: unknown,
  ) => (yoga.default as unknown as Record<string, never>)[`${kind}_${inCapitals(value)}`]!

  function shape(node: Node, props: Props): void {
    const set: {readonly [name: string]: (value: never) => void} = {
      width: value => node.setWidth(value),
      height: value => node.setHeight(value),
      minWidth: value => node.setMinWidth(value),
      minHeight: value => node.setMinHeight(value),
      maxWidth: value => node.setMaxWidth(value),
      maxHeight: value => node.setMaxHeight(value),
      flex: value => node.setFlex(value),
      flexGrow: value => node.setFlexGrow(value),
      flexShrink: value => node.setFlexShrink(value),
      flexBasis: value => node.setFlexBasis(value),
      flexDirection: value => node.setFlexDirection(choose('FLEX_DIRECTION', value)),
      // `nowrap` has no hyphen from which `inCapitals` could make the underscore of the engine's
      // NO_WRAP.
      flexWrap: value => node.setFlexWrap(value === 'nowrap' ? yoga.Wrap.NoWrap : choose('WRAP', value)),
      // Nobody tells this engine where the first line of a text stands, as phones do.
      alignItems: value =>
        node.setAlignItems(choose('ALIGN', value === ('baseline' as never) ? 'flex-start' : value)),
      alignSelf: value => node.setAlignSelf(choose('ALIGN', value)),
      alignContent: value => node.setAlignContent(choose('ALIGN', value)),
      justifyContent: value => node.setJustifyContent(choose('JUSTIFY', value)),
      position: value => node.setPositionType(choose('POSITION_TYPE', value)),
      overflow: value => node.setOverflow(choose('OVERFLOW', value)),
      display: value => node.setDisplay(value === 'none' ? yoga.Display.None : yoga.Display.Flex),
      aspectRatio: value => node.setAspectRatio(value),
      gap: value => node.setGap(Gutter.All, value),
      rowGap: value => node.setGap(Gutter.Row, value),
      columnGap: value => node.setGap(Gutter.Column, value),
    }
    for (const [name, value] of Object.entries(props)) if (value != null) set[name]?.(value as never)
    for (const [name, edge] of Object.entries(edges)) {
      const of = (before: string, after = '') => props[`${before}${name}${after}`] as never
      if (of('margin') != null) node.setMargin(edge, of('margin'))
      if (of('padding') != null) node.setPadding(edge, of('padding'))
      if (of('border', 'Width') != null) node.setBorder(edge, of('border', 'Width'))
      const place = props[name.toLowerCase()] ?? props[`inset${name === '' ? '' : name}`]
      if (name && (typeof place === 'number' || typeof place === 'string'))
        node.setPosition(edge, place as never)
    }
  }

  /** Phones enlarge all texts that do not forbid it, and their lines with them. */
  const enlarged = (size: unknown, {allowFontScaling}: Props, most: number): string =>
    size ? `${Number(size) * (allowFontScaling === false ? 1 : Math.min(textScale, most))}px` : ''

  const textElement = (view: View, mostAround = Number.POSITIVE_INFINITY): HTMLElement => {
    // A text's own limit replaces the one around it, and nested texts inherit the result. With a
    // scale of 1.6 and a limit of 1.3, size 16 becomes 16 × 1.3 = 20.8px.
    const most = Number(view.props.maxFontSizeMultiplier ?? mostAround)
    const element = document.createElement('span')
    if (view.kind === 'RCTRawText') {
      element.textContent = String(view.props.text)
      return element
    }
    const {
      fontFamily,
      fontSize,
      lineHeight,
      color,
      textDecorationLine,
      fontStyle,
      fontWeight,
      backgroundColor,
    } = view.props
    Object.assign(element.style, {
      // "undefined" would be a family's name.
      fontFamily: fontFamily ?? '',
      fontSize: enlarged(fontSize, view.props, most),
      lineHeight: enlarged(lineHeight, view.props, most),
      color: colorOf(color),
      textDecorationLine,
      fontStyle,
      fontWeight,
      backgroundColor: colorOf(backgroundColor),
    })
    element.append(...view.children.map(child => textElement(child, most)))
    return element
  }

  /** Where lines run from right to left, phones take left and right for each other. */
  const sideOf = (textAlign: unknown, direction: string): string => {
    if (!textAlign || textAlign === 'auto') return 'start'
    if (textAlign === 'center' || textAlign === 'justify') return textAlign
    // For `left` in `rtl` the two comparisons differ, true against false, which gives `right`;
    // `right` in `rtl` gives `left`.
    return (textAlign === 'left') === (direction === 'ltr') ? 'left' : 'right'
  }

  /** The text as a block, which wraps and is cut as on phones. */
  const paragraph = (view: View, direction: string): HTMLElement => {
    const element = textElement(view)
    const {numberOfLines, textAlign, writingDirection} = view.props
    Object.assign(element.style, {
      display: 'block',
      whiteSpace: 'pre-wrap',
      overflowWrap: 'anywhere',
      direction: writingDirection ?? direction,
      textAlign: sideOf(textAlign, direction),
      ...(numberOfLines
        ? {
            display: '-webkit-box',
            webkitBoxOrient: 'vertical',
            webkitLineClamp: String(numberOfLines),
            overflow: 'hidden',
          }
        : {}),
    })
    return element
  }

  // Hidden by `visibility`, the ruler still has a size; with `display: none` every box in it would
  // measure zero.
  const ruler = document.createElement('div')
  ruler.style.cssText = 'position: absolute; visibility: hidden; width: max-content'
  const measureText = (view: View, direction: string) => (width: number, mode: number) => {
    const element = paragraph(view, direction)
    ruler.style.width = mode === yoga.MeasureMode.Undefined ? 'max-content' : `${width}px`
    // An exact width is filled; under a mere upper limit the box shrinks to its letters, so that
    // short texts do not claim the whole row.
    element.style.width = mode === yoga.MeasureMode.Exactly ? '100%' : 'fit-content'
    ruler.replaceChildren(element)
    const box = element.getBoundingClientRect()
    return {width: upToPixel(box.width), height: upToPixel(box.height)}
  }

  const isInput = ({kind}: View) => /TextInput/.test(kind)
  /** What a field shows, as a text. */
  const inputText = (view: View): View => {
    // Gives a changed copy and leaves the view alone, so that a field goes through the same
    // `paragraph` as a text, in measuring and in drawing.
    const {text, defaultValue, placeholder, placeholderTextColor, color, multiline, secureTextEntry} =
      view.props
    const written = text || defaultValue
    const typed = secureTextEntry ? String(written ?? '').replaceAll(/./g, '•') : written
    const props = {
      ...view.props,
      color: typed ? color : (placeholderTextColor ?? color),
      // The field itself draws its ground, with round corners.
      backgroundColor: undefined,
      numberOfLines: multiline || /Multiline/.test(view.kind) ? undefined : 1,
    }
    // A field with nothing to show holds a space, which keeps it one line high.
    const letters = {...view, kind: 'RCTRawText', props: {text: typed || placeholder || ' '}, children: []}
    return {...view, props, children: [letters]}
  }
  let nodes = new Map<View, Node>()
  // Yoga allows no children on a node that measures itself, so the parts of a text get no nodes;
  // nor do the parts of an SVG, which the browser places by its `viewBox`. The direction is passed
  // down, since texts need it for `paragraph`.
  function build(view: View, direction: string): Node {
    const node = Node.create(config)
    nodes.set(view, node)
    shape(node, view.props)
    const own = String(view.props.direction ?? direction)
    if (view.props.direction) node.setDirection(own === 'rtl' ? yoga.Direction.RTL : yoga.Direction.LTR)
    if (view.kind === 'RCTText') node.setMeasureFunc(measureText(view, own))
    else if (isInput(view) && view.children.length === 0) {
      const measure = measureText(inputText(view), own)
      // A field takes all the width it is offered, whatever is typed, and only its height comes
      // from the letters.
      node.setMeasureFunc((width, mode) => ({width, height: measure(width, mode).height}))
    } else if (!/^RNSVG/.test(view.kind))
      for (const [index, child] of view.children.entries()) node.insertChild(build(child, own), index)
    return node
  }

  // Elements made without this namespace would not be drawn. Missing attributes are left out, so
  // that defaults and the values of the group around apply.
  const svg = (name: string, attributes: object) => {
    const element = document.createElementNS('http://www.w3.org/2000/svg', name)
    for (const [key, value] of Object.entries(attributes))
      if (value != null) element.setAttribute(key, String(value))
    return element
  }
  const drawing = (view: View): Element => {
    // A `vbWidth` marks the outermost element, which is stretched over the laid out box; below it
    // a `d` makes a path, and anything else a group.
    const {d, fill, opacity, vbWidth, vbHeight} = view.props as {[name: string]: never}
    const color = fill && colorOf((fill as {payload?: unknown}).payload)
    const element = vbWidth
      ? svg('svg', {viewBox: `0 0 ${vbWidth} ${vbHeight}`, width: '100%', height: '100%'})
      : svg(d ? 'path' : 'g', {d, opacity, fill: color ?? undefined})
    element.append(...view.children.map(drawing))
    return element
  }

  // Steps keep their order, which changes the result: `[{translateX: 8}, {rotate: '45deg'}]`
  // becomes `translateX(8px) rotate(45deg)`. Bare numbers, as for `scale`, get no unit.
  const transformOf = (transform: unknown): string =>
    (Array.isArray(transform) ? transform : [])
      .flatMap(step => Object.entries(step as object))
      .map(
        ([name, value]) =>
          `${name}(${typeof value === 'number' && name.startsWith('translate') ? `${value}px` : value})`,
      )
      .join(' ')

  // Makes the element of a view and, for plain containers, those of its children. `build` must
  // have run for these views before. Positions count from the parent, whose element is absolute
  // too, so they nest without adding up.
  function draw(view: View, direction: string): HTMLElement {
    const {props, kind} = view
    const own = String(props.direction ?? direction)
    const {left, top, width, height} = nodes.get(view)!.getComputedLayout()
    const element = kind === 'RCTText' ? paragraph(view, own) : document.createElement('div')
    // The most exact name wins: a named side, then start or end, then the common radius. In `rtl`
    // the top left corner reads `borderTopLeftRadius`, then `borderTopEndRadius`.
    const corner = (vertical: string, side: string) =>
      props[`border${vertical}${side}Radius`] ??
      props[`border${vertical}${(side === 'Left') === (own === 'ltr') ? 'Start' : 'End'}Radius`] ??
      props.borderRadius ??
      0
    const line = (side: string) => Number(props[`border${side}Width`] ?? props.borderWidth ?? 0)
    const padding = (side: number) => nodes.get(view)!.getComputedPadding(side)
    // A scrolling view is cut off like a hidden one. Without such an `overflow`, the one that
    // `paragraph` set for a limited number of lines has to stay, or the surplus lines would show.
    Object.assign(element.style, {
      position: 'absolute',
      boxSizing: 'border-box',
      left: `${left}px`,
      top: `${top}px`,
      width: `${width}px`,
      height: `${height}px`,
      backgroundColor: colorOf(props.backgroundColor) ?? (/Image|Map|Video/.test(kind) ? '#bbb8' : ''),
      borderRadius: [
        corner('Top', 'Left'),
        corner('Top', 'Right'),
        corner('Bottom', 'Right'),
        corner('Bottom', 'Left'),
      ]
        .map(one => (typeof one === 'number' ? `${one}px` : one))
        .join(' '),
      transform: transformOf(props.transform),
      overflow: props.overflow && props.overflow !== 'visible' ? 'hidden' : element.style.overflow,
      opacity: String(props.opacity ?? ''),
      zIndex: props.zIndex === undefined ? '' : String(props.zIndex),
      boxShadow: (Array.isArray(props.boxShadow) ? props.boxShadow : [])
        .map(
          ({offsetX, offsetY, blurRadius = 0, spreadDistance = 0, color}) =>
            `${offsetX}px ${offsetY}px ${blurRadius}px ${spreadDistance}px ${colorOf(color)}`,
        )
        .join(', '),
    })
    // The border gets an element of its own. As a CSS border on the view it would shift the
    // children, because CSS places them from its inner edge and Yoga from the outer one.
    if (['Top', 'Right', 'Bottom', 'Left', ''].some(side => props[`border${side}Width`])) {
      const outline = document.createElement('div')
      outline.style.cssText =
        'position: absolute; inset: 0; pointer-events: none; box-sizing: border-box; border-radius: inherit; border-style: solid'
      outline.style.borderWidth = ['Top', 'Right', 'Bottom', 'Left'].map(side => `${line(side)}px`).join(' ')
      outline.style.borderColor = ['Top', 'Right', 'Bottom', 'Left']
        .map(side => colorOf(props[`border${side}Color`] ?? props.borderColor) ?? '#000')
        .join(' ')
      element.append(outline)
    }
    if (kind === 'RCTText') {
      // Yoga measures a text without its padding, so it is put back here within the border box.
      element.style.padding = [Edge.Top, Edge.Right, Edge.Bottom, Edge.Left]
        .map(side => `${padding(side)}px`)
        .join(' ')
    } else if (isInput(view) && view.children.length === 0) {
      const shown = inputText(view)
      const content = paragraph(shown, own)
      if (shown.props.numberOfLines) {
        Object.assign(element.style, {display: 'flex', alignItems: 'center'})
        Object.assign(content.style, {whiteSpace: 'pre', width: '100%', boxSizing: 'border-box'})
      }
      // Here `left` means the left side in both languages.
      content.style.textAlign = String(props.textAlign ?? 'start')
      content.style.padding = [Edge.Top, Edge.Right, Edge.Bottom, Edge.Left]
        .map(side => `${padding(side)}px`)
        .join(' ')
      element.append(content)
    } else if (/^RNSVG/.test(kind)) {
      element.append(drawing(view))
    } else {
      for (const child of view.children) if (child.props.display !== 'none') element.append(draw(child, own))
      // The pages lie side by side, and only one of them is seen.
      if (kind === 'RNCViewPager')
        element.replaceChildren(element.children[Number(props.initialPage ?? 0)] ?? '')
    }
    return element
  }

  /** A view under this bar is hard to see, and cannot be touched. */
  const bar = (side: 'top' | 'bottom', buttons: string) => {
    const element = document.createElement('div')
    element.textContent = buttons
    element.style.cssText = `position: fixed; ${side}: 0; left: 0; right: 0; height: ${bars[side]}px; z-index: 9;
      background: #888a; font: 20px/${bars[side]}px sans-serif; text-align: center; word-spacing: 60px`
    return element
  }

  let root = Node.create(config)
  function layOut(views: readonly View[]) {
    // Yoga's nodes live in WebAssembly memory, which garbage collection does not clear. The map is
    // replaced too, as its old nodes must not be read after this.
    root.freeRecursive()
    root = Node.create(config)
    nodes = new Map()
    // The ruler has to stand in the document until `calculateLayout` is done, for that call runs
    // the measuring functions, and detached elements have no size.
    document.body.append(ruler)
    root.setWidth(innerWidth)
    root.setHeight(innerHeight)
    for (const [index, view] of views.entries()) root.insertChild(build(view, 'ltr'), index)
    // Left to right is only the start: a view with its own `direction` turns itself and what it
    // holds.
    root.calculateLayout(innerWidth, innerHeight, yoga.Direction.LTR)
    ruler.remove()
    const frames: [number, Frame][] = []
    // Sums up the parents' places: a child at x 8 in a parent at pageX 16 gets pageX 24. Scrolling
    // does not count.
    const read = (view: View, parentX: number, parentY: number) => {
      const node = nodes.get(view)
      if (!node) return
      const {left: x, top: y, width, height} = node.getComputedLayout()
      const [pageX, pageY] = [parentX + x, parentY + y]
      frames.push([view.tag, {x, y, width, height, pageX, pageY}])
      for (const child of view.children) read(child, pageX, pageY)
    }
    for (const view of views) read(view, 0, 0)
    return frames
  }

  const phoneDrawing: PhoneDrawing = {
    layOut,
    draw(views) {
      // This must come first, as drawing looks up the nodes of these very views.
      layOut(views)
      document.body.replaceChildren(
        ...views.map(view => draw(view, 'ltr')),
        bar('top', ''),
        bar('bottom', bars.buttons),
      )
    },
    // A scroll view 600 high with a child of 950 gives 350. Zero comes out when everything fits or
    // nothing scrolls.
    hiddenHeight: () =>
      Math.max(
        0,
        ...[...nodes]
          .filter(([{kind}]) => /ScrollView/.test(kind))
          .flatMap(([view, node]) =>
            view.children.map(child => nodes.get(child)!.getComputedHeight() - node.getComputedHeight()),
          ),
      ),
  }
  Object.assign(globalThis, {phoneDrawing})
}
