import {View} from 'react-native'
import {AccentStripe} from '#/components/AccentStripe'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {useFeedback} from '#/components/floating/useFeedback'
import {termKindLabel} from '#/components/format/termLabels'
import {HolderList} from '#/components/HolderList'
import {IconButton} from '#/components/IconButton'
import {useRowName} from '#/components/rowName'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {PeriodDates} from '#/features/academic/PeriodDates'
import {showYearChange} from '#/features/academic/showYearChange'
import {calendarBlankIcon} from '#/icons/calendarBlankIcon'
import {checkCircleIcon} from '#/icons/checkCircleIcon'
import {trashIcon} from '#/icons/trashIcon'
import {AcademicStructureBloc} from '#/school/academic/AcademicStructureBloc'
import type {TermInfo} from '#/school/academic/records'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The terms of all years. */
export function TermsScreen() {
  const texts = useTexts()
  const {t} = texts
  const structure = useHolder(AcademicStructureBloc)
  useFeedback(structure)
  useLoad(() => structure.loadTerms())
  useLoad(() => structure.loadAcademicYears())
  const {years} = useHolderState(structure)
  // Every year has its first term.
  const nameOf = ({semester, academic_year_id}: TermInfo) =>
    [termKindLabel(semester, texts), years.find(({id}) => id === academic_year_id)?.name]
      .filter(Boolean)
      .join(' · ')
  return (
    <Screen title={t('Academic Terms')}>
      <HolderList
        holder={structure}
        part="terms"
        alongside={['years']}
        rowHeight={180}
        header={<TermsHeading />}
        empty={{message: t('No terms yet'), icon: calendarBlankIcon}}
        nameOf={nameOf}
        row={term => <TermCard term={term} />}
      />
    </Screen>
  )
}

function TermsHeading() {
  const {t} = useTexts()
  const {terms} = useHolderState(useHolder(AcademicStructureBloc))
  return (
    <View style={[beside.small, {paddingBottom: space.medium}]}>
      <Text role="heading" variant="subtitle" weight="bold" grow>
        {t('All Terms')}
      </Text>
      <Text variant="label" tone="muted">
        {t('{count} terms', {count: terms.length})}
      </Text>
    </View>
  )
}

function TermCard({term}: {term: TermInfo}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const page = usePage()
  const structure = useHolder(AcademicStructureBloc)
  const name = useRowName()
  const isCurrent = term.is_current
  const {years, terms} = useHolderState(structure)
  const year = years.find(({id}) => id === term.academic_year_id)

  async function setCurrent() {
    const current = terms.find(one => one.is_current)
    // A year that has just begun may have no terms yet.
    const present = years.find(one => (current ? one.id === current.academic_year_id : one.is_current))
    if (!year || !present || year === present || (await showYearChange(page, present, year)))
      structure.setCurrentTerm(term.id)
  }

  async function remove() {
    const isSure = await confirmDeletion(page, {
      subject: name,
      message: [t('Are you sure you want to delete this term?'), t('term.delete.lasting')].join('\n'),
    })
    if (isSure) structure.deleteTerm(term.id)
  }

  return (
    <SurfaceCard style={stacked.medium}>
      {isCurrent ? <AccentStripe /> : null}
      <View style={beside.small}>
        <View style={{flex: 1}}>
          <Text role="heading" variant="subtitle" weight="bold">
            {termKindLabel(term.semester, texts)}
          </Text>
          {year ? (
            <Text variant="label" tone="muted">
              {year.name}
            </Text>
          ) : null}
        </View>
        {isCurrent ? (
          <StatusChip label={t('Current')} color={colors.brand} icon={checkCircleIcon} />
        ) : (
          <StatusChip label={t('Upcoming')} color={colors.mutedText} isDense />
        )}
      </View>
      <PeriodDates period={term} />
      <View style={{flexDirection: 'row', justifyContent: 'flex-end', marginBottom: -space.small}}>
        {isCurrent ? null : (
          <IconButton icon={checkCircleIcon} label={t('Set Current')} onPress={setCurrent} />
        )}
        <IconButton icon={trashIcon} label={t('Delete Term')} color={colors.error} onPress={remove} />
      </View>
    </SurfaceCard>
  )
}
