import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {termKindLabel} from '#/components/format/termLabels'
import {HolderList} from '#/components/HolderList'
import {InitialsAvatar} from '#/components/InitialsAvatar'
import {RowText} from '#/components/RowText'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {SurfaceCard} from '#/components/SurfaceCard'
import {useIsTextLarge} from '#/components/screenSize'
import {Text} from '#/components/Text'
import {modes} from '#/features/enrollments/modes'
import {enrollmentTitle, modeOf, type StudentEnrollmentInfo} from '#/features/enrollments/records'
import {startAddPlan} from '#/features/tuition-plans/startAddPlan'
import {TuitionPlansBloc} from '#/features/tuition-plans/TuitionPlansBloc'
import {
  byStudent,
  UnbilledEnrollmentsCubit,
  type UnbilledStudent,
} from '#/features/tuition-plans/UnbilledEnrollmentsCubit'
import {handCoinsIcon} from '#/icons/handCoinsIcon'
import {type ShownYear, useShownYear} from '#/school/finance/useShownYear'
import {YearPills} from '#/school/finance/YearPills'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked, wrapped} from '#/shell/theme/layouts'
import {space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState, useLoad, usePage} from '#/state/useHolder'

/** The students with enrollments that have no fee. */
export function UnbilledEnrollmentsScreen() {
  const {t} = useTexts()
  const unbilled = useHolder(UnbilledEnrollmentsCubit)
  const year = useShownYear()
  useFeedback(unbilled)
  useFeedback(useHolder(TuitionPlansBloc))
  useLoad(() => year.isKnown && unbilled.loadEnrollments(year.id), [year.isKnown, year.id])
  const {enrollments, loads} = useHolderState(unbilled)
  const {items, total} = enrollments
  // The student's other enrollments may stand far behind. Loading the list again would drop the next pages.
  useLoad(
    () => items.length < total && unbilled.loadMore('enrollments', true),
    [items.length, total, loads.enrollments?.status],
  )
  return (
    <Screen title={t('tuition.unbilled')}>
      <HolderList
        holder={unbilled}
        part="enrollments"
        select={byStudent}
        rowHeight={120}
        gap={space.medium}
        intro={
          <View style={{paddingBottom: space.medium}}>
            <YearPills year={year} />
          </View>
        }
        empty={{icon: handCoinsIcon, message: t('tuition.allBilled')}}
        row={student => <StudentCard student={student} year={year} />}
      />
    </Screen>
  )
}

function StudentCard({student, year}: {student: UnbilledStudent; year: ShownYear}) {
  const {t} = useTexts()
  const isLarge = useIsTextLarge()
  const mayManage = hasPermission(useSession(), 'TUITION_MANAGE')
  const button = mayManage ? <AddFeeButton student={student} year={year} /> : null
  return (
    <SurfaceCard padding={space.medium}>
      <View style={stacked.small}>
        <View style={beside.medium}>
          <InitialsAvatar name={student.name} radius={20} />
          <RowText end={isLarge ? null : button}>
            <Text weight="medium" numberOfLines={2}>
              {student.name}
            </Text>
          </RowText>
        </View>
        <View style={[wrapped.small, {rowGap: space.tiny}]}>
          {student.enrollments.map(enrollment => (
            <EnrollmentChip key={enrollment.id} enrollment={enrollment} />
          ))}
          <Text variant="caption" tone="muted" weight="medium">
            {t('enroll.noFee')}
          </Text>
        </View>
        {isLarge ? button : null}
      </View>
    </SurfaceCard>
  )
}

function EnrollmentChip({enrollment}: {enrollment: StudentEnrollmentInfo}) {
  const texts = useTexts()
  const colors = useColors()
  const {term} = enrollment
  const period = term ? termKindLabel(term.semester, texts) : texts.t('enroll.fullYear')
  return (
    <StatusChip
      label={`${enrollmentTitle(enrollment, texts)} · ${period}`}
      color={colors[modes[modeOf(enrollment)].color]}
    />
  )
}

function AddFeeButton({student, year}: {student: UnbilledStudent; year: ShownYear}) {
  const {t} = useTexts()
  const page = usePage()
  const unbilled = useHolder(UnbilledEnrollmentsCubit)
  const add = async () => {
    await startAddPlan(page, {yearId: year.id, student})
    await unbilled.refreshStudent(student.id)
  }
  return <Button look="tinted" label={t('tuition.createFee')} height={44} onPress={add} />
}
