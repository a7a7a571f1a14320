/*
 * Shows one recurring assessment as a card with chips and a menu. The session's permissions and
 * the series' active flag decide together which menu entries exist and whether pressing the card
 * opens mark entry. Pausing, resuming and deleting go through the AssessmentSetupBloc, whereas
 * copying pushes another page and editing opens the form. The card loads nothing itself: the
 * series arrives as a prop, and the subject's way of marking is read from the bloc's state.
 */
import {confirmDeletion} from '#/components/deletion/confirmDeletion'
import {showConfirmDialog} from '#/components/floating/showConfirmDialog'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {StatusChip} from '#/components/StatusChip'
import {AccentStripeCard, MaxScorePill, WeightPill} from '#/features/assessments/AccentStripeCard'
import {AssessmentSetupBloc} from '#/features/assessments/AssessmentSetupBloc'
import {openAssessmentForm} from '#/features/assessments/openAssessmentForm'
import type {AssessmentSeriesItem} from '#/features/assessments/records'
import {useOpenGradeEntry} from '#/features/assessments/useOpenGradeEntry'
import {copyIcon} from '#/icons/copyIcon'
import {notePencilIcon} from '#/icons/notePencilIcon'
import {pauseIcon} from '#/icons/pauseIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {playCircleIcon} from '#/icons/playCircleIcon'
import {repeatIcon} from '#/icons/repeatIcon'
import {trashIcon} from '#/icons/trashIcon'
import {usersThreeIcon} from '#/icons/usersThreeIcon'
import {hasPermission, permissionCodesIn} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {Router} from '#/shell/router/Router'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, usePage} from '#/state/useHolder'

interface AssessmentSeriesCardProps {
  series: AssessmentSeriesItem
  /** The term in which it is marked and copied. */
  termId: string | undefined
}

/** An assessment that recurs, with its menu. */
export function AssessmentSeriesCard({series, termId}: AssessmentSeriesCardProps) {
  // `turn` is the number of students per session. When it is null or 0, the chip for it is left
  // out.
  const {id, name, subject_id: subjectId, is_active: isActive, rotation_size: turn} = series
  const {t} = useTexts()
  const colors = useColors()
  const page = usePage()
  const session = useSession()
  const setup = useHolder(AssessmentSetupBloc)
  // While no subject is loaded this is undefined, which counts as not descriptive below, so the
  // pill with the maximum then depends on `max_score` alone.
  const {subject} = useHolderState(setup)
  const enterMarks = useOpenGradeEntry({seriesId: id, termId})
  // A paused series gives false whatever the permissions are. That removes both ways to enter
  // marks, the press on the card and the first menu entry.
  const mayMark = isActive && permissionCodesIn(session, ['MARK_CREATE', 'MARK_UPDATE'])
  const mayUpdate = hasPermission(session, 'ASSESSMENT_UPDATE')

  // Without a term a press does nothing, because the copy page needs one to copy from. The
  // `seriesId` goes along so that the page knows which assessment was meant.
  const copy = () =>
    termId && void service(Router).push('/supervisor/assessments/copy', {subjectId, termId, seriesId: id})
  // Asks before pausing, as the series can then no longer be marked from this card. Resuming,
  // further down, takes effect without a question.
  const pause = async () => {
    const isSure = await showConfirmDialog(page, {
      title: t('assessment.recurring.pause'),
      subject: name,
      message: t('assessment.recurring.pauseConfirm'),
      confirmLabel: t('assessment.recurring.pause'),
    })
    // Sends the flag alone with the id, so the change names no other field of the series.
    if (isSure) void setup.updateAssessmentSeries({id, is_active: false})
  }
  // Uses the dialog made for deletions rather than the general one, with the series' name as its
  // subject. Nothing reaches the bloc unless the answer is yes.
  const remove = async () => {
    const isSure = await confirmDeletion(page, {
      subject: name,
      message: t('Are you sure you want to delete this assessment?'),
    })
    if (isSure) void setup.deleteAssessmentSeries(id)
  }

  return (
    <AccentStripeCard
      name={name}
      icon={repeatIcon}
      color={colors.warmAccent}
      isDimmed={!isActive}
      onPress={mayMark ? enterMarks : undefined}
      menu={
        <MoreOptionsButton
          items={[
            mayMark && {
              icon: notePencilIcon,
              label: t('assessment.recurring.enterToday'),
              onPress: enterMarks,
            },
            hasPermission(session, 'ASSESSMENT_CREATE') && {
              icon: copyIcon,
              label: t('assessment.copy.toOthers'),
              onPress: copy,
            },
            mayUpdate && {
              icon: pencilSimpleIcon,
              label: t('Edit'),
              // The item is wrapped under the key `series`, since the form tells a series from a
              // single assessment by testing for that key.
              onPress: () => openAssessmentForm(page, {subjectId, termId, edited: {series}}),
            },
            mayUpdate &&
              (isActive
                ? {icon: pauseIcon, label: t('assessment.recurring.pause'), onPress: pause}
                : {
                    icon: playCircleIcon,
                    label: t('assessment.recurring.resume'),
                    // The counterpart of `pause`: the same update with the opposite flag. The menu
                    // offers just one of the two, depending on `isActive`.
                    onPress: () => void setup.updateAssessmentSeries({id, is_active: true}),
                  }),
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
      {isActive ? (
        <StatusChip isDense label={t('assessment.recurring.pill')} color={colors.warmAccent} />
      ) : (
        <StatusChip
          isDense
          icon={pauseIcon}
          label={t('assessment.recurring.paused')}
          color={colors.mutedText}
        />
      )}
      <StatusChip isDense label={series.assessment_category.name} color={colors.brand} />
      <StatusChip
        isDense
        label={t('assessment.recurring.sessions', {count: series.occurrence_count})}
        color={colors.mutedText}
      />
      {turn ? (
        <StatusChip
          isDense
          icon={usersThreeIcon}
          label={t('assessment.recurring.perSession', {count: turn})}
          color={colors.mutedText}
        />
      ) : null}
      {subject?.grading_method !== 'DESCRIPTIVE' && series.max_score > 0 ? (
        <MaxScorePill score={series.max_score} />
      ) : null}
      <WeightPill percent={series.weight_percent} />
    </AccentStripeCard>
  )
}
