import {View} from 'react-native'
import {Button} from '#/components/Button'
import {isolatedText} from '#/components/format/isolatedText'
import {InfoRow} from '#/components/InfoRow'
import {PageScroll} from '#/components/PageScroll'
import {RowName} from '#/components/rowName'
import {Screen} from '#/components/Screen'
import {SectionHeader} from '#/components/SectionHeader'
import {StatusChip} from '#/components/StatusChip'
import {Text} from '#/components/Text'
import {customFieldDisplayValue} from '#/features/custom-fields/customFieldDisplayValue'
import {customFieldLook} from '#/features/custom-fields/customFieldTypes'
import {babyIcon} from '#/icons/babyIcon'
import {buildingsIcon} from '#/icons/buildingsIcon'
import {cakeIcon} from '#/icons/cakeIcon'
import {doorIcon} from '#/icons/doorIcon'
import {dropIcon} from '#/icons/dropIcon'
import {fingerprintIcon} from '#/icons/fingerprintIcon'
import {flagIcon} from '#/icons/flagIcon'
import {graduationCapIcon} from '#/icons/graduationCapIcon'
import {identificationBadgeIcon} from '#/icons/identificationBadgeIcon'
import {mapPinIcon} from '#/icons/mapPinIcon'
import {pencilSimpleIcon} from '#/icons/pencilSimpleIcon'
import {stackIcon} from '#/icons/stackIcon'
import {userIcon} from '#/icons/userIcon'
import {gradeOf, type StudentSummary, studentDisplayName} from '#/school/students/records'
import {StudentsBloc} from '#/school/students/StudentsBloc'
import {hasPermission} from '#/session/permissions'
import {useSession} from '#/session/useSession'
import type {ScreenProps} from '#/shell/router/Route'
import {Router} from '#/shell/router/Router'
import {useReturn} from '#/shell/router/shown'
import {service} from '#/shell/service'
import {useTexts} from '#/shell/texts/useTexts'
import {beside, stacked} from '#/shell/theme/layouts'
import {useColors} from '#/shell/theme/useColors'
import {useHolder, useHolderState} from '#/state/useHolder'

/** A student's whole record, to be read. */
export function StudentDataView({extra}: ScreenProps<StudentSummary>) {
  const {t} = useTexts()
  const students = useHolder(StudentsBloc)
  const student = useHolderState(students, state => state.currentStudent) ?? extra
  // The medical notes are changed on a page of their own.
  useReturn(() => students.loadStudent(extra.id))
  const colors = useColors()
  return (
    <Screen title={t('student.data')} subtitle={studentDisplayName(student)}>
      <PageScroll style={stacked.large}>
        <SectionHeader title={t('student.data')}>
          <StudentFields student={student} />
        </SectionHeader>
        <MedicalNotes student={student} />
        <SectionHeader title={t('enroll.title')} color={colors.indigo}>
          <View style={beside.medium}>
            <View style={{flex: 1}}>
              <InfoRow
                icon={stackIcon}
                label={t('Enrollment Date')}
                value={student.enrollment_date?.slice(0, 10) ?? '—'}
              />
            </View>
            <StatusChip
              label={t(student.is_active ? 'Active' : 'Inactive')}
              color={student.is_active ? colors.success : colors.mutedText}
            />
          </View>
        </SectionHeader>
      </PageScroll>
    </Screen>
  )
}

function MedicalNotes({student}: {student: StudentSummary}) {
  const {t} = useTexts()
  const colors = useColors()
  const mayEdit = hasPermission(useSession(), 'STUDENT_UPDATE')
  if (!student.medical_notes && !mayEdit) return null
  return (
    <SectionHeader title={t('Medical Notes')} color={colors.warmAccent}>
      <Text selectable tone={student.medical_notes ? 'text' : 'muted'}>
        {student.medical_notes || t('No medical notes')}
      </Text>
      {mayEdit ? (
        <RowName name={t('Medical Notes')}>
          <View style={{alignItems: 'flex-start'}}>
            <Button
              look="tinted"
              height={44}
              icon={pencilSimpleIcon}
              label={t('Edit')}
              onPress={() => service(Router).push('/supervisor/students/medical', student)}
            />
          </View>
        </RowName>
      ) : null}
    </SectionHeader>
  )
}

/** The fields of a student's record. */
export function StudentFields({student}: {student: StudentSummary}) {
  const {t, word} = useTexts()
  const mother = [student.mother_first_name, student.mother_last_name].filter(name => name?.trim()).join(' ')
  return (
    <>
      <InfoRow icon={identificationBadgeIcon} label={t('Student Number')} value={student.student_number} />
      <InfoRow icon={fingerprintIcon} label={t('Custom ID')} value={student.custom_id} />
      <InfoRow icon={userIcon} label={t('student.fatherName')} value={student.father_first_name?.trim()} />
      <InfoRow icon={userIcon} label={t('student.motherName')} value={mother} />
      <InfoRow icon={graduationCapIcon} label={t('Class')} value={gradeOf(student)?.name} />
      <InfoRow icon={doorIcon} label={t('Section')} value={student.section?.name} />
      <InfoRow icon={cakeIcon} label={t('Date of Birth')} value={student.date_of_birth?.slice(0, 10)} />
      <InfoRow icon={babyIcon} label={t('Gender')} value={student.gender && word(student.gender)} />
      <InfoRow icon={flagIcon} label={t('Nationality')} value={student.nationality} />
      <InfoRow
        icon={dropIcon}
        label={t('Blood Type')}
        value={student.blood_type && isolatedText(student.blood_type)}
      />
      <InfoRow icon={mapPinIcon} label={t('Address')} value={student.address} />
      <InfoRow icon={buildingsIcon} label={t('Building')} value={student.building} />
      {student.custom_fields.map(field => (
        <InfoRow
          key={field.field_id}
          icon={customFieldLook(field.field_type).icon}
          label={field.name}
          value={customFieldDisplayValue(field)}
        />
      ))}
    </>
  )
}
