import {Text, type TextStyleName} from '#/components/Text'

/** As high as the label before it, so that fields side by side stand in one line. */
export function RequiredMark({variant = 'body'}: {variant?: TextStyleName}) {
  return (
    <Text variant={variant} weight="bold" tone="error" aria-hidden>
      {' *'}
    </Text>
  )
}
