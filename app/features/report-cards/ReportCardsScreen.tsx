import {useState} from 'react'
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyListView} from '#/components/EmptyListView'
import {FilterPill} from '#/components/FilterPill'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {useFeedback} from '#/components/floating/useFeedback'
import {termKindLabel} from '#/components/format/termLabels'
import {HolderList} from '#/components/HolderList'
import {Screen} from '#/components/Screen'
import {SearchBar} from '#/components/SearchBar'
import {useRefreshWhenShownAgain} from '#/components/useRefreshWhenShownAgain'
import {AcademicCalendarCubit} from '#/features/academic/AcademicCalendarCubit'
import {PeriodPicker} from '#/features/academic/PeriodPicker'
import {gradeSectionLabel} from '#/features/academic/sectionLabel'
import {showSectionPickerSheet} from '#/features/academic/showSectionPickerSheet'
import {cardPeriodOf} from '#/features/report-cards/cardPeriod'
import {openIssueSheet} from '#/features/report-cards/openIssueSheet'
import {publishWithQuestion} from '#/features/report-cards/publishWithQuestion'
import {ReportCardRow, studentNameOf} from '#/features/report-cards/ReportCardRow'
import {ReportCardsBloc} from '#/features/report-cards/ReportCardsBloc'
import {caretDownIcon} from '#/icons/caretDownIcon'
import {certificateIcon} from '#/icons/certificateIcon'
import {plusIcon} from '#/icons/plusIcon'
import {hasPermission} from '#/session/permissions'
import {currentUserRole} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useHolder, useLoad, usePage} from '#/state/useHolder'

/** The report cards of a period: of one section, one student, or all. */
export function ReportCardsScreen({extra}: ScreenProps<Pages['/supervisor/report-cards']>) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const session = useSession()
  const cards = useHolder(ReportCardsBloc)
  const ofStudent = extra?.studentUserId
  const [section, setSection] = useState(
    extra?.sectionId ? {id: extra.sectionId, name: extra.sectionName ?? ''} : undefined,
  )
  const [isPublished, setIsPublished] = useState<boolean>()
  const [chosen, setChosen] = useState<string>()
  const [search, setSearch] = useState('')
  const periodId = chosen ?? session.currentTermId
  const period = cardPeriodOf(periodId, session)
  useFeedback(cards)
  useLoad(() => {
    if (!period) return
    void cards.loadReportCards({
      period,
      section_id: section?.id,
      student_user_id: ofStudent,
      is_published: isPublished,
    })
  }, [JSON.stringify(period), section?.id, isPublished])
  useRefreshWhenShownAgain(() => void cards.reload('cards'))

  const mayPublish = hasPermission(session, 'REPORT_CARD_PUBLISH')
  const pickSection = async () => {
    const choice = await showSectionPickerSheet(page)
    if (choice) setSection({id: choice.id, name: gradeSectionLabel(choice)})
  }
  const publishAll = async () => {
    if (!section || !period) return
    const terms = service(AcademicCalendarCubit).termsForYear(session.currentAcademicYearId)
    const term = terms.find(({id}) => id === periodId)
    const isSure = await showConfirmDialog(page, {
      title: t('reportCard.bulkPublish'),
      message: t('reportCard.bulkPublishConfirm', {
        section: section.name,
        period: term ? termKindLabel(term.semester, texts) : t('reportCard.period.year'),
      }),
      confirmLabel: t('Publish Report Card'),
    })
    if (!isSure) return
    const result = await publishWithQuestion(
      page,
      confirm_incomplete =>
        cards.bulkPublishReportCards({
          ...period,
          section_id: section.id,
          ...(confirm_incomplete && {confirm_incomplete}),
        }),
      'reportCard.confirmIncomplete.bulkBody',
    )
    if (!result) return
    const {published, already_published: already} = result
    showAppSnackbar(t('reportCard.bulkPublished', {published, already}), 'success')
  }

  const states = [
    [undefined, 'All'],
    [false, 'Draft'],
    [true, 'Published'],
  ] as const
  return (
    <Screen
      title={t('Report Cards')}
      subtitle={extra?.sectionName || t('Student report cards')}
      actions={
        mayPublish && section && !ofStudent ? (
          <Button look="plain" label={t('reportCard.bulkPublish')} onPress={() => void publishAll()} />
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
      <View style={{paddingTop: 12}}>
        <PeriodPicker hasWholeYear value={periodId} onChange={setChosen} />
      </View>
      <SearchBar
        hint={t('Search students...')}
        onSearch={setSearch}
        filters={
          <>
            {states.map(([value, label]) => (
              <FilterPill
                key={label}
                label={t(label)}
                isSelected={isPublished === value}
                onPress={() => setIsPublished(value)}
              />
            ))}
            {ofStudent || currentUserRole(session) === 'teacher' ? null : (
              <FilterPill
                label={section?.name || t('reportCard.filter.allSections')}
                isSelected={section !== undefined}
                trailingIcon={caretDownIcon}
                onPress={() => void pickSection()}
                onClear={section && (() => setSection(undefined))}
              />
            )}
          </>
        }
      />
      {session.academicContextLoaded && !period ? (
        <EmptyListView icon={certificateIcon} message={t('No terms')} />
      ) : (
        <HolderList
          holder={cards}
          part="cards"
          search={search}
          gap={12}
          rowHeight={120}
          nameOf={studentNameOf}
          select={items => {
            const wanted = search.trim().toLowerCase()
            return items.filter(card => studentNameOf(card).toLowerCase().includes(wanted))
          }}
          empty={{
            icon: certificateIcon,
            message: t(search.trim() ? 'reportCard.noMatch' : 'No report cards yet'),
          }}
          row={card => <ReportCardRow card={card} />}
        />
      )}
    </Screen>
  )
}
