import {View} from 'react-native'
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {showAppSnackbar} from '#/components/floating/snackbar'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {StatusChip} from '#/components/StatusChip'
import {AccentStripeCard, MaxScorePill, WeightPill} from '#/features/assessments/AccentStripeCard'
import {AssessmentSetupBloc} from '#/features/assessments/AssessmentSetupBloc'
import {openAssessmentForm} from '#/features/assessments/openAssessmentForm'
import type {AssessmentItem} from '#/features/assessments/records'
import {useOpenGradeEntry} from '#/features/assessments/useOpenGradeEntry'
import {copyIcon} from '#/icons/copyIcon'
import {megaphoneSimpleIcon} from '#/icons/megaphoneSimpleIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {repeatIcon} from '#/icons/repeatIcon'
import {trashIcon} from '#/icons/trashIcon'
import {canCreateAnnouncement, hasPermission, permissionCodesIn} from '#/session/permissions'
import {isCurrentUserTeacher, isGeneralSupervisorSession} from '#/session/SessionState'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

interface AssessmentCardProps {
  assessment: AssessmentItem
  /** The term in which it is marked and copied. */
  termId: string | undefined
}

/** An assessment that is marked once, with its menu. */
export function AssessmentCard({assessment, termId}: AssessmentCardProps) {
  const {id, name, subject_id: subjectId, assessment_category: category, graded_count: count} = assessment
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const session = useSession()
  const setup = useHolder(AssessmentSetupBloc)
  const enterMarks = useOpenGradeEntry({assessmentId: id, termId})
  const mayUpdate = hasPermission(session, 'ASSESSMENT_UPDATE')

  const announce = () => {
    const isTeacher = isCurrentUserTeacher(session)
    void service(Router).push(
      isTeacher ? '/teacher/notifications/create' : '/supervisor/notifications/create',
      {
        type: 'ASSESSMENT',
        subjectId,
        assessmentId: id,
        assessmentName: name,
        assessmentCategoryId: category.id,
      },
    )
  }
  const copy = () =>
    termId && void service(Router).push('/supervisor/assessments/copy', {subjectId, termId, assessmentId: id})
  const edit = (isConverted: boolean) =>
    openAssessmentForm(page, {subjectId, termId, edited: {single: assessment}, isConverted})
  const remove = async () => {
    const hasMarks = count > 0
    if (hasMarks && !isGeneralSupervisorSession(session)) {
      return showAppSnackbar(t('assessment.delete.marksOwnerRank'), 'warning')
    }
    const isSure = await confirmDeletion(page, {
      subject: hasMarks ? undefined : name,
      message: hasMarks
        ? t('assessment.delete.withMarks', {name, count})
        : t('Are you sure you want to delete this assessment?'),
    })
    if (isSure) void setup.deleteAssessment(id, hasMarks)
  }

  return (
    <AccentStripeCard
      name={name}
      color={colors.brand}
      onPress={permissionCodesIn(session, ['MARK_CREATE', 'MARK_UPDATE']) ? enterMarks : undefined}
      menu={
        <MoreOptionsButton
          items={[
            permissionCodesIn(session, ['MARK_CREATE', 'MARK_UPDATE']) && {
              icon: notePencilIcon,
              label: t('assessment.enterMarks'),
              onPress: enterMarks,
            },
            canCreateAnnouncement(session) && {
              icon: megaphoneSimpleIcon,
              label: t('assessment.postAnnouncement'),
              onPress: announce,
            },
            hasPermission(session, 'ASSESSMENT_CREATE') && {
              icon: copyIcon,
              label: t('assessment.copy.toOthers'),
              onPress: copy,
            },
            mayUpdate && {icon: pencilSimpleIcon, label: t('Edit'), onPress: () => edit(false)},
            mayUpdate &&
              !category.is_exam && {
                icon: repeatIcon,
                label: t('assessment.recurring.convert'),
                onPress: () => edit(true),
              },
            hasPermission(session, 'ASSESSMENT_DELETE') && {
              icon: trashIcon,
              label: t('Delete'),
              onPress: remove,
              isDestructive: true,
            },
          ]}
        />
      }
    >
      <StatusChip isDense label={category.name} color={category.is_exam ? colors.indigo : colors.brand} />
      <MaxScorePill score={assessment.max_score} />
      <View style={{flexGrow: 1}} />
      <WeightPill percent={assessment.weight_percent} />
    </AccentStripeCard>
  )
}
