import {View} from 'react-native'
import {Icon, type IconShape} from '#/components/Icon'
import {Text} from '#/components/Text'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'

const tones = {
  blocks: 'error',
  removed: 'warning',
  kept: 'success',
  moved: 'accent',
  destroyed: 'error',
  noTeacher: 'warning',
  unlinked: 'warning',
  subjectWide: 'warning',
  toCheck: 'warning',
} as const

/** What happens to one kind of records that belong to the deleted one. */
type DeleteImpactKind = keyof typeof tones

/** One kind of records: their picture, their name, how many there are, and what happens to them. */
export type DeleteImpact = readonly [icon: IconShape, label: TextKey, count: number, kind: DeleteImpactKind]

interface DeleteImpactRowsProps {
  impacts: readonly DeleteImpact[]
  /** Rows stand above these: there is no heading, and no text when there are none. */
  isContinued?: boolean
}

/** The impacts that concern at least one record, or a text that there are none. */
export function DeleteImpactRows({impacts, isContinued = false}: DeleteImpactRowsProps) {
  const {t} = useTexts()
  const present = impacts.filter(([, , count]) => count > 0)
  if (present.length === 0) {
    return isContinued ? null : (
      <Text tone="muted" align="center">
        {t('deletePreview.nothingLinked')}
      </Text>
    )
  }
  return (
    <View style={stacked.small}>
      {isContinued ? null : (
        <Text variant="label" weight="bold" tone="muted">
          {t('deletePreview.whatHappens')}
        </Text>
      )}
      {present.map(impact => (
        <DeleteImpactRow key={impact[1]} impact={impact} />
      ))}
    </View>
  )
}

function DeleteImpactRow({impact: [icon, label, count, kind]}: {impact: DeleteImpact}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View style={beside.medium}>
      <Icon icon={icon} size={20} color={colors.asText(colors.mutedText)} />
      <View style={{flex: 1}}>
        <Text>{t(label)}</Text>
        <Text variant="caption" weight="medium" tone={tones[kind]}>
          {t(`deletePreview.impact.${kind}`)}
        </Text>
      </View>
      <Text weight="bold">{count}</Text>
    </View>
  )
}
