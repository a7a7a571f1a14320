import {View} from 'react-native'
import {savedFor} from '#/components/floating/tellFailure'
import {formatAmount} from '#/components/format/formatAmount'
import {isolatedName} from '#/components/format/isolatedText'
import {listText} from '#/components/format/listText'
import {termKindLabel} from '#/components/format/termLabels'
import {IconTile} from '#/components/IconTile'
import {MoreOptionsButton} from '#/components/MoreOptionsButton'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {saveOnce} from '#/components/saveOnce'
import {Text} from '#/components/Text'
import {askToRemoveEnrollment} from '#/features/enrollments/askToRemoveEnrollment'
import {maySeeFees} from '#/features/enrollments/maySeeFees'
import {modes} from '#/features/enrollments/modes'
import {openEnrollmentForm} from '#/features/enrollments/openEnrollmentForm'
import {pickEnrollmentPlan} from '#/features/enrollments/pickEnrollmentPlan'
import {enrollmentTitle, modeOf, type StudentEnrollmentInfo} from '#/features/enrollments/records'
import {StudentEnrollmentsCubit} from '#/features/enrollments/StudentEnrollmentsCubit'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {receiptIcon} from '#/icons/receiptIcon'
import {trashIcon} from '#/icons/trashIcon'
import {fullNameOf} from '#/session/fullNameOf'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, usePage} from '#/state/useHolder'

/** One enrollment of a student with its duration and its fee. */
export function EnrollmentCard({enrollment}: {enrollment: StudentEnrollmentInfo}) {
  const texts = useTexts()
  const {t} = texts
  const colors = useColors()
  const {label, icon, color} = modes[modeOf(enrollment)]
  return (
    <SurfaceCard padding={space.medium} trailing={<Options enrollment={enrollment} />}>
      <View style={beside.medium}>
        <IconTile icon={icon} color={colors[color]} />
        <View style={{flex: 1, gap: space.tiny}}>
          <View style={[wrapped.small, {rowGap: 0}]}>
            <Text weight="medium">{enrollmentTitle(enrollment, texts)}</Text>
            <StatusChip isDense label={t(label)} color={colors[color]} />
          </View>
          <View style={{flexDirection: 'row', flexWrap: 'wrap', columnGap: space.small}}>
            <Text variant="caption" tone="muted" weight="medium">
              {enrollment.term ? termKindLabel(enrollment.term.semester, texts) : t('enroll.fullYear')}
            </Text>
            <Fee enrollment={enrollment} />
          </View>
        </View>
      </View>
    </SurfaceCard>
  )
}

/** Only for users who may see fees; the bus may be free. */
function Fee({enrollment}: {enrollment: StudentEnrollmentInfo}) {
  const texts = useTexts()
  const maySee = maySeeFees(useSession())
  const {tuition_plan} = enrollment
  if (!maySee || (!tuition_plan && modeOf(enrollment) === 'BUS')) return null
  if (!tuition_plan) {
    return (
      <Text variant="caption" tone="error" weight="medium">
        {texts.t('enroll.noFee')}
      </Text>
    )
  }
  const {template, total_amount} = tuition_plan
  return (
    <Text variant="caption" tone="muted">
      {`${isolatedName(template?.name ?? texts.t('Custom plan'))} · ${formatAmount(total_amount, texts)}`}
    </Text>
  )
}

function Options({enrollment}: {enrollment: StudentEnrollmentInfo}) {
  const texts = useTexts()
  const {t} = texts
  const page = usePage()
  const session = useSession()
  const enrollments = useHolder(StudentEnrollmentsCubit)
  const {id, student_user_id, academic_year_id, tuition_plan_id} = enrollment
  const mayUpdate = hasPermission(session, 'STUDENT_UPDATE')
  const name = isolatedName(fullNameOf(enrollment.student))
  const link = async () => {
    const plan = await pickEnrollmentPlan(page, academic_year_id, student_user_id)
    if (plan) await saveOnce('enrollment-plan', id, () => savedFor(name, enrollments.linkPlan(id, plan.id)))
  }
  const remove = async () => {
    const others = enrollments.state.enrollments.filter(
      one => one.id !== id && one.tuition_plan_id === tuition_plan_id,
    )
    const answer = await askToRemoveEnrollment(page, {
      title: enrollmentTitle(enrollment, texts),
      alsoFor: listText(
        others.map(one => isolatedName(enrollmentTitle(one, texts))),
        texts,
      ),
      hasFee: !!tuition_plan_id && maySeeFees(session),
    })
    if (answer) {
      await saveOnce('enrollment-remove', id, () =>
        savedFor(name, enrollments.removeEnrollment(id, answer.removesFee)),
      )
    }
  }
  return (
    <MoreOptionsButton
      items={[
        mayUpdate &&
          modeOf(enrollment) === 'GRADE' && {
            icon: pencilSimpleIcon,
            label: t('Edit'),
            onPress: () => openEnrollmentForm(page, student_user_id, enrollment),
          },
        !tuition_plan_id &&
          hasPermission(session, 'TUITION_MANAGE') && {
            icon: receiptIcon,
            label: t('enroll.linkFee'),
            onPress: link,
          },
        mayUpdate && {icon: trashIcon, label: t('enroll.remove'), onPress: remove, isDestructive: true},
      ]}
    />
  )
}
