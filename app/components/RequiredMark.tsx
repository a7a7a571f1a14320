import {Text} from '#/components/Text'

export function RequiredMark() {
  return (
    <Text weight="bold" tone="error" aria-hidden>
      {' *'}
    </Text>
  )
}
