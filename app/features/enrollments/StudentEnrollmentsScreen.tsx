import {View} from 'react-native'
import {Button} from '#/components/Button'
import {useFeedback} from '#/components/floating/useFeedback'
import {HolderList} from '#/components/HolderList'
import {RowName} from '#/components/rowName'
import {Screen} from '#/components/Screen'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {EnrollmentCard} from '#/features/enrollments/EnrollmentCard'
import {openEnrollmentForm} from '#/features/enrollments/openEnrollmentForm'
import {enrollmentsByYear, enrollmentTitle, type YearOfEnrollments} from '#/features/enrollments/records'
import {StudentEnrollmentsCubit} from '#/features/enrollments/StudentEnrollmentsCubit'
import {plusIcon} from '#/icons/plusIcon'
import {userCheckIcon} from '#/icons/userCheckIcon'
import {type StudentSummary, studentDisplayName} from '#/school/students/records'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {useTexts} from '#/shell/texts/useTexts'
import {stacked, wrapped} from '#/shell/theme/layouts'
import {corners, space} from '#/shell/theme/measures'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useLoad, usePage} from '#/state/useHolder'

/** A student's enrollments, year by year. */
export function StudentEnrollmentsScreen({extra: student}: ScreenProps<StudentSummary>) {
  const {t} = useTexts()
  const page = usePage()
  const enrollments = useHolder(StudentEnrollmentsCubit)
  const mayAdd = hasPermission(useSession(), 'STUDENT_CREATE')
  useFeedback(enrollments)
  useLoad(() => enrollments.loadEnrollments(student.user_id))
  return (
    <Screen
      title={t('enroll.title')}
      subtitle={studentDisplayName(student)}
      action={
        mayAdd && (
          <Button
            icon={plusIcon}
            label={t('enroll.add')}
            onPress={() => openEnrollmentForm(page, student.user_id)}
          />
        )
      }
    >
      <HolderList
        holder={enrollments}
        part="enrollments"
        select={enrollmentsByYear}
        rowHeight={92}
        gap={space.large}
        empty={{icon: userCheckIcon, message: t('enroll.none')}}
        row={year => <Year year={year} />}
      />
    </Screen>
  )
}

function Year({year}: {year: YearOfEnrollments}) {
  const texts = useTexts()
  const colors = useColors()
  return (
    <View style={stacked.small}>
      <View style={wrapped.small}>
        <View style={{width: 4, height: 20, borderRadius: corners.round, backgroundColor: colors.brand}} />
        <Text role="heading" variant="subtitle" weight="bold">
          {year.name || texts.t('Academic Year')}
        </Text>
        {year.is_current ? (
          <StatusChip isDense label={texts.t('enroll.currentYear')} color={colors.brand} />
        ) : null}
      </View>
      {year.enrollments.map(enrollment => (
        <RowName key={enrollment.id} name={enrollmentTitle(enrollment, texts)}>
          <EnrollmentCard enrollment={enrollment} />
        </RowName>
      ))}
    </View>
  )
}
