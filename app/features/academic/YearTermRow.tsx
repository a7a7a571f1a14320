import {View} from 'react-native'
import {AccentStripe} from '#/components/AccentStripe'
import {isolatedRangeText} from '#/components/format/isolatedText'
import {termKindLabel} from '#/components/format/termLabels'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import type {TermInfo} from '#/school/academic/records'
import {useTexts} from '#/shell/texts/useTexts'
import {beside} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

/** A term as its year's card lists it. */
export function YearTermRow({term}: {term: TermInfo}) {
  const texts = useTexts()
  const colors = useColors()
  return (
    <View
      style={{
        gap: space.tiny,
        padding: space.medium,
        paddingStart: space.large,
        borderRadius: corners.medium,
        backgroundColor: colors.mutedSurface,
      }}
    >
      {term.is_current ? <AccentStripe /> : null}
      <View style={beside.small}>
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
