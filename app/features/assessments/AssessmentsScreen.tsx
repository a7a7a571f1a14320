/*
 * Lists the assessments of one subject, recurring ones first, and lets the user add, copy and open
 * them. Without a subject in the route's extra data it shows a prompt, and the chosen subject
 * leads back to the same route with the data filled in. With a subject, the bloc loads the subject
 * first, then the assessments and series of the right term. Both kinds are merged into one list of
 * rows, and the cards below work on the same bloc type for their own changes.
 */
import {View} from 'react-native'
import {Button} from '#/components/Button'
import {EmptyListView} from '#/components/EmptyListView'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {Icon} from '#/components/Icon'
import {IconButton} from '#/components/IconButton'
import {PageHead} from '#/components/PageHead'
import {Screen} from '#/components/Screen'
import {Text} from '#/components/Text'
import {useProgramReturn} from '#/components/useProgramReturn'
import {AssessmentCard} from '#/features/assessments/AssessmentCard'
import {AssessmentSeriesCard} from '#/features/assessments/AssessmentSeriesCard'
import {AssessmentSetupBloc} from '#/features/assessments/AssessmentSetupBloc'
import {openAssessmentForm} from '#/features/assessments/openAssessmentForm'
import type {AssessmentItem, AssessmentSeriesItem, Marked} from '#/features/assessments/records'
import {copyIcon} from '#/icons/copyIcon'
import {examIcon} from '#/icons/examIcon'
import {plusIcon} from '#/icons/plusIcon'
import {repeatIcon} from '#/icons/repeatIcon'
import {PeriodPicker} from '#/school/academic/PeriodPicker'
import {pickSectionAndSubject} from '#/school/subjects/pickSectionAndSubject'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {Pages} from '#/shell/router/Pages'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import type {TextKey} from '#/shell/texts/Texts'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The assessments that make up a subject's grade. Opened by its address alone, the page asks for the subject. */
export function AssessmentsScreen({extra}: ScreenProps<Pages['/supervisor/assessments']>) {
  const {t} = useTexts()
  const page = usePage()
  const {currentTermId: termId} = useSession()
  // The hooks stand above this return because React needs the same hooks to run on each render,
  // with or without a subject.
  if (extra?.subjectId) return <AssessmentsOfSubject subjectId={extra.subjectId} termId={extra.termId} />

  const pick = async () => {
    const choice = await pickSectionAndSubject(page)
    // Goes to the same route, now with a subject id, so the check above passes and the list
    // appears. A cancelled choice leaves the prompt as it is.
    if (choice) service(Router).replace('/supervisor/assessments', {subjectId: choice.subject.id, termId})
  }
  return (
    <Screen title={t('Assessments')}>
      <EmptyListView
        icon={examIcon}
        message={t('gradeEntry.pickClass')}
        actionLabel={t('Select Section')}
        onAction={() => void pick()}
      />
    </Screen>
  )
}

/**
 * Kept apart from the screen so that its loading hooks run only once a subject is known.
 */
function AssessmentsOfSubject({subjectId, termId: wanted}: {subjectId: string; termId: string | undefined}) {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const setup = useHolder(AssessmentSetupBloc)
  // `shown` is the term the bloc has settled on, `wanted` the one the route asked for. They differ
  // once the user picks another term.
  const {subject, termId: shown, series, assessments} = useHolderState(setup)
  useFeedback(setup)
  useLoad(() =>
    setup.openSubjectAssessments(subjectId, {termId: wanted, currentTermId: session.currentTermId}),
  )
  // Marks may have been entered meanwhile.
  useProgramReturn(() => {
    // Both parts are reloaded, since a series shows how many sessions it has had and that number
    // can change as well.
    void setup.reload('assessments')
    void setup.reload('series')
  })

  const terms = subject?.terms ?? []
  const onlyTerm = terms.length === 1 ? terms[0]?.id : undefined
  // The bloc leaves its term undefined for a subject with one term, so that term's id is used
  // here. For a subject with several terms the bloc's choice wins. Until the subject has loaded,
  // the route's term serves, and failing that the session's current one.
  const termId = shown ?? onlyTerm ?? wanted ?? session.currentTermId
  const mayAdd = hasPermission(session, 'ASSESSMENT_CREATE')
  // Counts both kinds, so a subject that has nothing but series still offers the copy button.
  const isEmpty = series.length + assessments.items.length === 0
  // Passes no `seriesId`, unlike the copy entry on a series' card, so the page is opened for the
  // subject and term as a whole.
  const copy = () => termId && void service(Router).push('/supervisor/assessments/copy', {subjectId, termId})
  return (
    <Screen
      title={t('Assessments')}
      subtitle={[subject?.name, subject?.grade?.name].filter(Boolean).join(' · ')}
      actions={
        mayAdd && !isEmpty ? (
          <IconButton icon={copyIcon} label={t('assessment.copy.action')} onPress={copy} />
        ) : null
      }
      action={
        mayAdd && (
          <Button
            icon={plusIcon}
            label={t('Create Assessment')}
            // The subject decides on the term and on the way of marking.
            isDisabled={!subject}
            onPress={() => openAssessmentForm(page, {subjectId, termId})}
          />
        )
      }
    >
      {terms.length > 1 ? (
        <PageHead>
          <PeriodPicker
            value={shown}
            onChange={id => setup.selectAssessmentTerm(id)}
            allowedIds={new Set(terms.map(({id}) => id))}
          />
        </PageHead>
      ) : null}
      <HolderList
        holder={setup}
        part="assessments"
        alongside={['subject', 'series']}
        rowHeight={100}
        select={singles => rowsOf(series, singles)}
        keyOf={row => row.id}
        nameOf={row => row.name}
        empty={{
          icon: examIcon,
          message: t('No assessments yet'),
          detail: mayAdd ? t('Create Assessment') : undefined,
        }}
        row={({heading, marked}) => (
          <View style={stacked.small}>
            {heading ? <ListSectionHeader marked={marked} title={heading} /> : null}
            {'series' in marked ? (
              <AssessmentSeriesCard series={marked.series} termId={termId} />
            ) : (
              <AssessmentCard assessment={marked.single} termId={termId} />
            )}
          </View>
        )}
      />
    </Screen>
  )
}

/**
 * One shape for both kinds, so the list can take the key and the name without knowing which it
 * has. `marked` keeps the item under `series` or `single`, and the row picks its card by testing
 * for the key.
 */
interface Row {
  readonly id: string
  readonly name: string
  readonly marked: Marked
  /** For the first assessment of its kind, where the list has both. */
  readonly heading: TextKey | undefined
}

/**
 * Puts the series before the single assessments, which come in pages, so further pages lengthen
 * the end of the list. With 2 series and 3 singles, the rows at index 0 and 2 carry headings.
 * Without any series the singles get no heading, as there is nothing to set them apart from.
 */
function rowsOf(series: readonly AssessmentSeriesItem[], singles: readonly AssessmentItem[]): readonly Row[] {
  const first = series.length > 0
  return [
    ...series.map((item, index) => ({
      id: item.id,
      name: item.name,
      marked: {series: item},
      heading: index === 0 ? ('assessment.recurring.section' as const) : undefined,
    })),
    ...singles.map((item, index) => ({
      id: item.id,
      name: item.name,
      marked: {single: item},
      heading: first && index === 0 ? ('assessment.single.section' as const) : undefined,
    })),
  ]
}

/**
 * The icon follows from the kind of the row below it, the text from the heading that `rowsOf`
 * assigned.
 */
function ListSectionHeader({marked, title}: {marked: Marked; title: TextKey}) {
  const {t} = useTexts()
  const colors = useColors()
  return (
    <View style={[beside.small, {paddingVertical: space.small}]}>
      <Icon
        icon={'series' in marked ? repeatIcon : examIcon}
        size={18}
        color={colors.asText(colors.mutedText)}
      />
      <Text role="heading" weight="bold" tone="muted">
        {t(title)}
      </Text>
    </View>
  )
}
