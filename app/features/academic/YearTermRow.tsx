import {View} from 'react-native'
import {AccentStripe} from '#/components/AccentStripe'
import {isolatedRangeText} from '#/components/format/isolatedText'
import {termKindLabel} from '#/components/format/termLabels'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import type {TermInfo} from '#/school/academic/records'
import {useTexts} from '#/shell/texts/useTexts'
import {corners} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** A term as its year's card lists it. */
export function YearTermRow({term}: {term: TermInfo}) {
  const texts = useTexts()
  const colors = useColors()
  return (
    <View
      style={{
        gap: 4,
        padding: 12,
        paddingStart: 16,
        borderRadius: corners.medium,
        backgroundColor: colors.mutedSurface,
      }}
    >
      {term.is_current ? <AccentStripe /> : null}
      <View style={{flexDirection: 'row', alignItems: 'center', gap: 8}}>
        <Text weight="medium" grow>
          {termKindLabel(term.semester, texts)}
        </Text>
        {term.is_current ? <StatusChip label={texts.t('Current')} color={colors.brand} isDense /> : null}
      </View>
      <Text variant="label" weight="regular" tone="muted">
        {isolatedRangeText(term.start_date, term.end_date, '—')}
      </Text>
    </View>
  )
}
