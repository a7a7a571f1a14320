import {useState} from 'react'
import {Button} from '#/components/Button'
import {FilterPill} from '#/components/FilterPill'
import {useFeedback} from '#/components/floating/useFeedback'
import {normalizeArabicSearchText} from '#/components/format/normalizeArabicSearchText'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {useProgramReturn} from '#/components/useProgramReturn'
import {cardPeriodOf} from '#/features/report-cards/cardPeriod'
import {openIssueSheet} from '#/features/report-cards/openIssueSheet'
import {PublishSectionButton} from '#/features/report-cards/PublishSectionButton'
import {ReportCardRow} from '#/features/report-cards/ReportCardRow'
import {ReportCardsBloc} from '#/features/report-cards/ReportCardsBloc'
import {certificateIcon} from '#/icons/certificateIcon'
import {plusIcon} from '#/icons/plusIcon'
import {NoTermsPage} from '#/school/academic/NoTermsPage'
import {PeriodPicker} from '#/school/academic/PeriodPicker'
import {gradeSectionLabel} from '#/school/academic/sectionLabel'
import {showSectionPickerSheet} from '#/school/academic/showSectionPickerSheet'
import {useNumbersOfNamesakes} from '#/school/students/useNumbersOfNamesakes'
import {hasPermission} from '#/session/permissions'
import {isCurrentUserTeacher} from '#/session/SessionState'
import {studentNameOf} from '#/session/studentNameOf'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {space} from '#/shell/theme/measures'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'
import {useSame} from '#/state/useSame'

/** The report cards of a period: of one section, one student, or all. */
export function ReportCardsScreen({extra}: ScreenProps<Pages['/supervisor/report-cards']>) {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const cards = useHolder(ReportCardsBloc)
  const student_user_id = extra?.studentUserId
  const [section, setSection] = useState(
    extra?.sectionId ? {id: extra.sectionId, name: extra.sectionName ?? ''} : undefined,
  )
  const [isPublished, setIsPublished] = useState<boolean>()
  const [chosen, setChosen] = useState<string>()
  const [search, setSearch] = useState('')
  const periodId = chosen ?? session.currentTermId
  const period = useSame(cardPeriodOf(periodId, session))
  const mayPublish = hasPermission(session, 'REPORT_CARD_PUBLISH')
  useFeedback(cards)
  useLoad(() => {
    if (!period) return
    const filter = {period, section_id: section?.id, student_user_id, is_published: isPublished}
    void cards.loadReportCards(filter)
  }, [period, section?.id, student_user_id, isPublished])
  useProgramReturn(() => void cards.reload('cards'))
  return (
    <Screen
      title={t('Report Cards')}
      subtitle={extra?.sectionName || t('Student report cards')}
      actions={
        mayPublish && section && !student_user_id ? (
          <PublishSectionButton section={section} periodId={periodId} />
        ) : null
      }
      action={
        mayPublish && (
          <Button
            icon={plusIcon}
            label={t('Generate Report Card')}
            onPress={() => void openIssueSheet(page, {section, termId: periodId})}
          />
        )
      }
    >
      <SearchBar
        hint={t('Search students...')}
        onSearch={setSearch}
        filters={
          <>
            <StateFilter value={isPublished} onChange={setIsPublished} />
            {student_user_id || isCurrentUserTeacher(session) ? null : (
              <SectionFilter value={section} onChange={setSection} />
            )}
          </>
        }
      >
        <PeriodPicker hasWholeYear value={periodId} onChange={setChosen} />
      </SearchBar>
      {session.academicContextLoaded && !period ? (
        <NoTermsPage icon={certificateIcon} />
      ) : (
        <Cards search={search} />
      )}
    </Screen>
  )
}

const states = [
  [undefined, 'All'],
  [false, 'Draft'],
  [true, 'Published'],
] as const

interface StateFilterProps {
  value: boolean | undefined
  onChange: (isPublished: boolean | undefined) => void
}

function StateFilter({value, onChange}: StateFilterProps) {
  const {t} = useTexts()
  return states.map(([isPublished, label]) => (
    <FilterPill
      key={label}
      label={t(label)}
      isSelected={value === isPublished}
      onPress={() => onChange(isPublished)}
    />
  ))
}

interface ShownSection {
  readonly id: string
  readonly name: string
}

interface SectionFilterProps {
  value: ShownSection | undefined
  onChange: (section: ShownSection | undefined) => void
}

function SectionFilter({value, onChange}: SectionFilterProps) {
  const {t} = useTexts()
  const page = usePage()
  const pick = async () => {
    const choice = await showSectionPickerSheet(page)
    if (choice) onChange({id: choice.id, name: gradeSectionLabel(choice)})
  }
  return (
    <FilterPill
      label={value?.name || t('reportCard.filter.allSections')}
      isSelected={value !== undefined}
      opensList
      onPress={() => void pick()}
      onClear={value && (() => onChange(undefined))}
    />
  )
}

function Cards({search}: {search: string}) {
  const {t} = useTexts()
  const wanted = normalizeArabicSearchText(search)
  const cards = useHolder(ReportCardsBloc)
  const numberOf = useNumbersOfNamesakes(useHolderState(cards, state => state.cards.items))
  return (
    <HolderList
      holder={cards}
      part="cards"
      siftedBy={search}
      gap={space.medium}
      rowHeight={120}
      nameOf={card => [studentNameOf(card), numberOf(card)].filter(Boolean).join(', ')}
      select={items => items.filter(card => normalizeArabicSearchText(studentNameOf(card)).includes(wanted))}
      empty={{icon: certificateIcon, message: t(wanted ? 'reportCard.noMatch' : 'No report cards yet')}}
      row={card => <ReportCardRow card={card} studentNumber={numberOf(card)} />}
    />
  )
}
