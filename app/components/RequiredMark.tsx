import {Text, type TextStyleName} from '#/components/Text'
import type {FieldState} from '#/platform/field-state/FieldState'
import {useTexts} from '#/shell/texts/useTexts'

type RequiredMarkProps = FieldState['mark'] & {variant?: TextStyleName}

/** As high as the label before it, so that fields side by side stand in one line. Heard with its field alone. */
export function RequiredMark({variant = 'body', nativeID}: RequiredMarkProps) {
  const {t} = useTexts()
  return (
    <Text
      nativeID={nativeID}
      aria-label={t('Required')}
      variant={variant}
      weight="bold"
      tone="error"
      aria-hidden
    >
      {' *'}
    </Text>
  )
}
