import {View} from 'react-native'
import {EditDeleteMenu} from '#/components/EditDeleteMenu'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {subjectTermsLabel} from '#/components/format/termLabels'
import {IconButton} from '#/components/IconButton'
import {IconTile} from '#/components/IconTile'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {Text} from '#/components/Text'
import {bookOpenIcon} from '#/icons/bookOpenIcon'
import {booksIcon} from '#/icons/booksIcon'
import {examIcon} from '#/icons/examIcon'
import type {SubjectItem} from '#/school/subjects/SubjectItem'
import {SubjectsBloc} from '#/school/subjects/SubjectsBloc'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

interface SubjectCardProps {
  subject: SubjectItem
  /** The term whose assessments are opened; the present one without it. */
  termId: string | undefined
}

export function SubjectCard({subject, termId}: SubjectCardProps) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const session = useSession()
  const {grading_method, passing_grade, terms, is_active} = subject
  const router = service(Router)
  const openAssessments = () =>
    router.push('/supervisor/assessments', {subjectId: subject.id, termId: termId ?? session.currentTermId})
  return (
    <SurfaceCard padding={space.medium} style={stacked.tiny}>
      <View style={beside.medium}>
        <IconTile icon={bookOpenIcon} />
        <View style={{flex: 1, gap: space.tiny}}>
          <Text weight="bold">{subject.name}</Text>
          <View style={wrapped.tight}>
            {grading_method === 'NUMERIC' ? (
              <StatusChip label={t('Numeric')} color={colors.brand} isDense />
            ) : (
              <StatusChip label={t('Descriptive')} color={colors.mutedText} isDense />
            )}
            {terms.length > 1 ? (
              <StatusChip label={subjectTermsLabel(subject, texts)} color={colors.indigo} isDense />
            ) : null}
            {is_active ? null : <StatusChip label={t('subject.inactive')} color={colors.error} isDense />}
          </View>
        </View>
        <SubjectMenu subject={subject} />
      </View>
      <View style={{flexDirection: 'row', alignItems: 'center', marginBottom: -space.small}}>
        <Text variant="caption" tone="muted" grow>
          {grading_method === 'DESCRIPTIVE' || passing_grade === null
            ? ''
            : `${t('Passing Grade')}: ${Math.trunc(passing_grade)}`}
        </Text>
        {hasPermission(session, 'ASSESSMENT_VIEW') ? (
          <IconButton icon={examIcon} label={t('Assessments')} onPress={() => void openAssessments()} />
        ) : null}
        <IconButton
          icon={booksIcon}
          label={t('Books')}
          onPress={() => void router.push('/supervisor/subjects/books', subject)}
        />
      </View>
    </SurfaceCard>
  )
}

function SubjectMenu({subject}: {subject: SubjectItem}) {
  const {t} = useTexts()
  const page = usePage()
  const session = useSession()
  const subjects = useHolder(SubjectsBloc)
  const remove = async () => {
    const lessons = subject.schedule_slots_count
    const isSure = await showConfirmDialog(page, {
      title: t('Delete Subject'),
      message: [
        t('Are you sure you want to delete', {name: subject.name}),
        t('subject.deletesWork'),
        ...(lessons > 0 ? [t('subjectTerms.deleteLessons', {count: lessons})] : []),
      ].join('\n'),
      confirmLabel: t('Delete'),
      isDestructive: true,
    })
    if (isSure) void subjects.deleteSubject(subject.id)
  }
  return (
    <EditDeleteMenu
      onEdit={
        hasPermission(session, 'SUBJECT_UPDATE') &&
        (() => void service(Router).push('/supervisor/subjects/edit', subject))
      }
      onDelete={hasPermission(session, 'SUBJECT_DELETE') && remove}
    />
  )
}
