import {useState} from 'react'
import {View} from 'react-native'
import {AccentStripe} from '#/components/AccentStripe'
import {Fold, FoldCaret} from '#/components/Fold'
import {formatIsoDate, parseIsoDate} from '#/components/format/dates'
import {useToday} from '#/components/format/useNow'
import {Icon} from '#/components/Icon'
import {Pressable} from '#/components/Pressable'
import {useNameInRow} from '#/components/rowName'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {PeriodDates} from '#/features/academic/PeriodDates'
import {YearTermRow} from '#/features/academic/YearTermRow'
import {calendarDotsIcon} from '#/icons/calendarDotsIcon'
import {lockIcon} from '#/icons/lockIcon'
import type {AcademicYearInfo, TermInfo} from '#/school/academic/records'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, columns, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'

export function AcademicYearCard({year, terms}: {year: AcademicYearInfo; terms: readonly TermInfo[]}) {
  const {t} = useTexts()
  const colors = useColors()
  const today = useToday()
  const end = parseIsoDate(year.end_date)
  const isCompleted = !year.is_current && end !== undefined && formatIsoDate(end) < today
  const {label, color} = year.is_current
    ? ({label: 'Current', color: colors.brand} as const)
    : isCompleted
      ? ({label: 'Completed', color: colors.mutedText} as const)
      : ({label: 'Upcoming', color: colors.amber} as const)
  // On the page's own colour its line alone says that it is a card.
  const past = {backgroundColor: colors.page, borderWidth: 1, borderColor: colors.strongOutline}
  return (
    <SurfaceCard style={[stacked.large, isCompleted && past]}>
      {year.is_current ? <AccentStripe /> : null}
      <View style={wrapped.small}>
        <Text role="heading" variant="title" grow="wrapping">
          {year.name}
        </Text>
        <StatusChip label={t(label)} color={color} isDense />
      </View>
      <PeriodDates period={year} />
      {isCompleted ? (
        <View
          style={[columns.small, {paddingTop: space.medium, borderTopWidth: 1, borderColor: colors.outline}]}
        >
          <Icon icon={lockIcon} size={18} color={colors.asText(colors.mutedText)} />
          <Text variant="label" tone="muted">
            {t('Completed')}
          </Text>
        </View>
      ) : null}
      <Terms terms={terms} isOpenAtFirst={year.is_current} />
    </SurfaceCard>
  )
}

function Terms({terms, isOpenAtFirst}: {terms: readonly TermInfo[]; isOpenAtFirst: boolean}) {
  const {t} = useTexts()
  const colors = useColors()
  const [isOpen, setIsOpen] = useState(isOpenAtFirst)
  return (
    <View>
      <Pressable
        label={useNameInRow(t('Academic Terms'))}
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={[beside.small, {minHeight: 44}]}
      >
        <Icon icon={calendarDotsIcon} size={20} color={colors.asText(colors.brand)} />
        <Text weight="medium" grow>
          {t('Academic Terms')}
        </Text>
        <StatusChip label={String(terms.length)} color={colors.brand} isDense />
        <FoldCaret isOpen={isOpen} />
      </Pressable>
      <Fold isOpen={isOpen}>
        <View style={{gap: space.small, paddingTop: space.small}}>
          {terms.map(term => (
            <YearTermRow key={term.id} term={term} />
          ))}
          {terms.length === 0 ? <Text tone="muted">{t('No terms yet')}</Text> : null}
        </View>
      </Fold>
    </View>
  )
}
