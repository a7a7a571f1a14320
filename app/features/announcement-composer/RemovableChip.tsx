/*
 * Draws a rounded chip with a mark, a label and, if there is one, a problem below the label. The
 * content and the remove button are separate press targets side by side, so a removal does not
 * also trigger `onPress`. Without `onPress` the content is a plain view, and without `onRemove`
 * the button is missing.
 */
import type {ReactNode} from 'react'
import {View} from 'react-native'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {Text} from '#/components/Text'
import {xIcon} from '#/icons/xIcon'
import {useTexts} from '#/shell/texts/useTexts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

interface RemovableChipProps {
  /** An icon or picture before the label. */
  mark: ReactNode
  label: string
  /** Why the file could not be uploaded. */
  problem?: string | undefined
  /** Tries the upload again. */
  onPress?: (() => void) | undefined
  /**
   * Must be passed even if undefined, so each caller decides whether the chip can be removed.
   */
  onRemove: (() => void) | undefined
}

/** A chosen class, student or file of the announcement. */
export function RemovableChip({mark, label, problem, onPress, onRemove}: RemovableChipProps) {
  const {t} = useTexts()
  const colors = useColors()
  const muted = colors.asText(colors.mutedText)
  const content = (
    <>
      {mark}
      <View style={{flexShrink: 1, paddingStart: space.small}}>
        <Text variant="label" numberOfLines={1}>
          {label}
        </Text>
        {problem ? (
          <Text variant="caption" tone="error" numberOfLines={2}>
            {problem}
          </Text>
        ) : null}
      </View>
    </>
  )
  // `flexShrink` lets a long label be cut off within the chip instead of pushing the remove button
  // out.
  const row = {flexDirection: 'row', alignItems: 'center', flexShrink: 1, minHeight: 40} as const
  // The end padding is dropped beside the remove button, whose box of 40 already leaves room
  // around an icon of 14. The pressable's label joins both texts, as in `plan.pdf: Too large`, so
  // that the problem is read out too.
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        maxWidth: '100%',
        paddingStart: space.medium,
        paddingEnd: onRemove ? 0 : space.medium,
        paddingVertical: problem ? space.tiny : 0,
        borderRadius: corners.larger,
        backgroundColor: colors.mutedSurface,
      }}
    >
      {onPress ? (
        <Pressable label={[label, problem].filter(Boolean).join(': ')} onPress={onPress} style={row}>
          {content}
        </Pressable>
      ) : (
        <View style={row}>{content}</View>
      )}
      {onRemove ? (
        <Pressable
          movesAway
          label={t('Remove {name}', {name: label})}
          onPress={onRemove}
          hitSlop={4}
          style={{
            width: 40,
            height: 40,
            alignItems: 'center',
            justifyContent: 'center',
            borderRadius: corners.larger,
          }}
        >
          <Icon icon={xIcon} size={14} color={muted} />
        </Pressable>
      ) : null}
    </View>
  )
}
