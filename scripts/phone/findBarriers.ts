import {isHidden, type View} from './VirtualScreen'

const nameOf = (view: View): string =>
  isHidden(view)
    ? ''
    : String(view.props.accessibilityLabel || view.props.text || view.children.map(nameOf).join(' ')).trim()

/**
 * Finds obstacles for people who hear the program: views without a name, and buttons within a view that an iPhone reads
 * as one.
 */
export function findBarriers(view: View, around?: View): readonly string[] {
  if (isHidden(view)) return []
  const isOneThing = view.props.accessible === true && !/Text/.test(view.kind)
  // In the place of a field's own name Android says what stands in it, or its hint.
  const {accessibilityLabel, accessibilityLabelledBy, placeholder} = view.props
  const isDrowned =
    view.kind === 'AndroidTextInput' && !accessibilityLabelledBy && accessibilityLabel !== placeholder
  const {keyboardType, returnKeyType, inputAccessoryViewButtonLabel} = view.props
  const isForeign =
    view.kind === 'RCTSinglelineTextInputView' &&
    /pad$/.test(String(keyboardType)) &&
    returnKeyType &&
    !inputAccessoryViewButtonLabel
  return [
    ...(isForeign ? [`An English word stands over the number pad of "${accessibilityLabel}"`] : []),
    ...(isDrowned ? [`"${placeholder}" is said in the place of "${accessibilityLabel}"`] : []),
    ...(isOneThing && !nameOf(view) ? [`A ${view.kind} has no name`] : []),
    ...(around && view.props.onClick ? [`"${nameOf(view)}" cannot be reached in "${nameOf(around)}"`] : []),
    ...view.children.flatMap(child => findBarriers(child, around ?? (isOneThing ? view : undefined))),
  ]
}
